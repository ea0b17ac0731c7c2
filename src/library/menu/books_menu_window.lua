local function badge(name, key)
    return Badge { name, textKey = key, abs = true, anchor = "bottom left", dx = 12, dy = -12, active = false }
end
local book = Tappable { "book", template = true, flow = "column", w = 268, gap = 12, press = true,
    Stack { w = 268, Box { w = 268, ratio = 4 / 3, radius = 24, fill = "page_card" }, Cover { "cover" },
        badge("newBadge", "TXT_NEW"), badge("soonBadge", "TXT_SOON"), badge("passMark", "TXT_FREE_FOR_YOU"),
        PageProgress { "progress", abs = true, anchor = "bottom", dy = -16, w = 236, active = false },
        Pic { "flag", abs = true, anchor = "top right", dx = -12, dy = 12, w = 60, h = 40, radius = 8, active = false } },
    Text { "title", style = "small", w = 268, lines = 2, weight = 600, size = 34, line = 42 } }
local row = Column { "row", template = true, gap = 20, w = "fill",
    Row { w = 984, justify = "between", Text { "title", style = "section" },
        Tappable { "seeMore", active = false, h = 60, Text { style = "small", textKey = "TXT_SEE_ALL", color = "on_page2" } } },
    Scroll { flow = "row", gap = 24, align = "start", w = "fill", pr = 48, book,
        Column { "blank", template = true, w = 268, ratio = 4 / 3, radius = 24, fill = "page_card", align = "center",
            justify = "center", gap = 20, px = 28, Icon { src = "books", size = 96, opacity = .5 },
            Text { style = "small", textKey = "TXT_ROOM_FOR_ANOTHER", w = "fill", text_align = "center", color = "on_page2" } },
        Tappable { "genre", template = true, flow = "column", align = "center", w = 220, py = 28, gap = 12, radius = 36,
            fill = "page_card", edge = "page_edge", edge_h = 10, press = true, Icon { size = 96 }, Text { style = "small" } } } }

return Window { fill = "page",
    Scroll { w = "fill", h = "fill", pb = 64,
        Stack { w = "fill",
            Pic { "art", w = "fill", h = 830, fy = .06 }, Cut { dy = 724 },
            Box { w = "fill", h = 260, fill = "page .75", fill2 = "page .01", blocks = false },
            Row { w = "fill", px = 48, pt = 40, justify = "between",
                Pic { src = "interface/logo_light", w = 296, h = 96, fit = "contain" },
                Row { gap = 20, Wallet { "wallet", diamonds = "", tickets = "" }, Round { "settingsButton", icon = "settings" } } },
            Column { w = "fill", px = 48, pt = 834, gap = 22, Text { "title", style = "title", w = "fill" },
                Row { w = "fill", gap = 48,
                    Column { grow = 1, gap = 18, Text { "chapter" }, PageProgress { "progress" } },
                    Button { "readButton", icon = "play", w = 420 } } } },
        Column { w = "fill", pl = 48, pt = 56, gap = 44, row } } }
