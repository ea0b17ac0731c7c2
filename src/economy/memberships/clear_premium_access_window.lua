-- The free trial as a timeline with three steps. Without a trial, `benefits` replaces `trialDays`.
local function station(icon, name, own)
    local high = own.last and 104 or 164
    return Row { name, w = "fill", gap = 32, align = "start", min_h = high,
        Stack { w = 104, h = high,
            not own.last and Box { w = 12, h = 70, dx = 46, dy = 100, fill = own.now and "deep" or "line" },
            Stack { w = 104, h = 104, radius = 52, fill = own.now and "deep" or "inlay",
                Icon { src = icon, size = 62, anchor = "center", dark = own.now } } },
        Column { grow = 1, Text { own.day, style = "row", textKey = own.dayKey, w = "fill", line = 52 },
            Text { own.note, textKey = own.noteKey, w = "fill", line = 50, color = "text2" } } }
end
return Window { Archive { src = "interface/librarian_default", h = 1300, dy = 64 },
    Sheet { "firstLayout", gap = 26, Text { style = "caps", textKey = "TXT_QUENVEL_CLUB_CAPS", color = "text2" },
        Column { "trialDays", active = false, w = "fill", gap = 30, pb = 12, dy = -24,
            Heading { textKey = "TXT_HOW_FREE_DAYS_WORK" }, Column { w = "fill",
                station("unlocked", "today", { dayKey = "TXT_TODAY", noteKey = "TXT_CLUB_OPEN_TODAY", now = true }),
                station("bell", "reminderDay", { day = "reminderDayText", noteKey = "TXT_WE_REMIND_YOU" }),
                station("calendar", "payDay", { day = "payDayText", note = "payDayPrice", last = true }) } },
        Column { "benefits", w = "fill", gap = 26, dy = -24, Heading { textKey = "TXT_SEAT_BY_THE_LAMP" }, ClubBenefits {} },
        Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } }, Terms { price = "" },
        Button { "maybeLaterButton", style = "quiet", textKey = "TXT_MAYBE_LATER" } },
    -- This card is lower. The librarian is larger here, so that it still covers the edge of her picture.
    Stack { "secondLayout", active = false, w = "fill", h = "fill",
        Archive { src = "interface/librarian_default", h = 1500 },
        Sheet { gap = 28, Heading { textKey = "TXT_WELCOME_TO_THE_CLUB" },
            Text { style = "text", textKey = "TXT_SHALL_WE_REMIND_YOU", w = "fill" },
            Button { "remindMeButton", icon = "bell", textKey = "TXT_REMIND_ME" } } },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } } }
