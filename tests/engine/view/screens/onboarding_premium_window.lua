-- Pictures that change automatically, each with a benefit of the membership.
local function page(picture, top, title, text, name)
    return Stack { w = 1080, h = 1360,
        Pic { src = "interface/" .. picture, view = "0 " .. top .. " 1080 1090", w = 1080, h = 1090 },
        Box { w = "fill", h = 380, dy = 720, fill = "page 0", fill2 = "page" },
        Column { w = "fill", px = 48, pt = 1076, align = "center", gap = 4,
            Text { style = "heading", text = title, w = "fill", text_align = "center" },
            Text { name, text = text, w = "fill", text_align = "center" } } }
end
-- Samples.
local dots = { PageDot { fill = "lamp" }, PageDot {}, PageDot {} }

return Window { fill = "page",
    Scroll { "roller", flow = "row", pages = true, w = "fill", h = 1360,
        page("loading_2", 372, "The train waits for you", "Go back to an answer you missed."),
        page("loading_1", 400, "An evening undisturbed", "No ads between the chapters."),
        page("loading_3", 420, "Something for every day", "10 diamonds a day, 300 a month.", "heartsPerMonthText") },
    Row { "points", anchor = "top", dy = 1262, gap = 16, PageDot { "visualPoint", template = true }, table.unpack(dots) },
    Row { w = "fill", px = 48, pt = 40, justify = "between", EndsIn { text = "21h 40m" }, Round { "closeButton", icon = "close" } },
    Sheet { "previewScreen", active = false, gap = 28,
        Heading { text = "There is a club for readers" },
        Text { style = "text", text = "Have a look at it. Nothing is bought yet.", w = "fill" }, Button { "openSubscriptionButton", text = "See what it costs" } },
    Sheet { "subscriptionScreen", gap = 24,
        Heading { text = "Quenvel Club" },
        Text { "priceDescription", style = "section", text = "$3.49 for a month, then $6.99 a month", w = "fill" },
        Button { "subscribeButton", gap = 0, text = "", Text { "trialIncludedText", style = "label", text = "Join for $3.49" } },
        Terms { renewal = "Renews monthly. End it at any time in Settings." },
        Badge { "freeTrialIncludedBadge", active = false, text = "FREE AT FIRST", abs = true, anchor = "top right", dx = -48, dy = 62 } } }
