-- Shows the free trial as a timeline with three steps. Without a trial, `benefits` replaces `trialDays`.
local function station(icon, name, day, text, own)
    own = own or {}
    local high = own.last and 104 or 164
    return Row { name, w = "fill", gap = 32, align = "start", min_h = high,
        Stack { w = 104, h = high,
            not own.last and Box { w = 12, h = 70, dx = 46, dy = 100, fill = own.now and "deep" or "line" },
            Stack { w = 104, h = 104, radius = 52, fill = own.now and "deep" or "inlay",
                Icon { src = icon, size = 62, anchor = "center", dark = own.now } } },
        Column { grow = 1, Text { style = "row", text = day, w = "fill", line = 52 },
            Text { text = text, w = "fill", line = 50, color = "text2" } } }
end
return Window { Scene { place = "archive", Figure { src = "interface/librarian_default", w = 784, h = 1400, anchor = "top", dy = 84 } },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { "firstLayout", gap = 26, Text { style = "caps", text = "QUENVEL CLUB", color = "text2" },
        Column { "trialDays", w = "fill", gap = 30, pb = 12, dy = -24, Heading { text = "How the free days work" }, Column { w = "fill",
            station("unlocked", "today", "Today", "The Club is open to you. You pay nothing.", { now = true }),
            station("bell", "reminderDay", "In 2 days", "We remind you, if you like."),
            station("calendar", "payDay", "In 3 days", "Now it costs $6.99 a month, until you end it.", { last = true }) } },
        Column { "benefits", active = false, w = "fill", gap = 26, dy = -24, Heading { text = "A seat by the lamp" },
            Benefit { icon = "diamond", text = "10 diamonds every day" },
            Benefit { icon = "no_ads", text = "No ads between the chapters" },
            Benefit { icon = "back", text = "Go back to an answer you missed" } },
        Button { "buyButton", gap = 0, text = "", Text { "buyButtonLabel", style = "label", text = "Try it free" } },
        Terms { price = "3 days free, then $6.99 a month", renewal = "Renews monthly. End it at any time in Settings." },
        Button { "maybeLaterButton", style = "quiet", text = "Maybe later" } },
    Sheet { "secondLayout", active = false, gap = 28,
        Heading { text = "Welcome to the Club" },
        Text { style = "text", text = "Shall we tell you before it costs anything?", w = "fill" },
        Button { "remindMeButton", icon = "bell", text = "Yes, remind me" } } }
