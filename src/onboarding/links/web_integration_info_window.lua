-- Shows the book that was imported from the website.
return Lamplight {
    Showcase(Stack { anchor = "center", p = 18, radius = 36, fill = "paper", edge = "edge", edge_h = 14, shadow = paper_shadow,
            turn = -2.5, Pic { "preview", w = 840, ratio = 1.05, fy = 0, radius = 22 } },
        Column { w = "fill", px = 48, pt = 40, pb = 64, gap = 14, align = "center",
            Text { "header", textKey = "TXT_WEB_INTEGRATION_HEADER", color = "on_page2" },
            Text { "bookName", style = "heading", w = "fill", text_align = "center" }, Space(18),
            Button { "continueButton", icon = "play", textKey = "TXT_READ_ON", hotkey = "enter" } }) }
