return Window { dim = .55, blur = 9, follow = { rule = "staysInFront" },
    Card { anchor = "bottom", dy = -64, align = "center", pt = 150, gap = 36,
        Stack { abs = true, anchor = "top", dy = -150, w = 272, h = 272, radius = 136, fill = "deep", edge = "deep_edge", edge_h = 10,
            border = "paper", border_w = 12, Icon { src = "diamonds_2", size = 180, anchor = "center" } },
        Column { w = "fill", gap = 4, align = "center",
            Text { "descriptionLabel", style = "heading", w = "fill", text_align = "center" },
            Text { textKey = "TXT_FROM_YOUR_MEMBERSHIP", color = "text2", w = "fill", text_align = "center" } },
        Button { "closeButton", textKey = "TXT_CONTINUE", hotkey = "enter" } } }
