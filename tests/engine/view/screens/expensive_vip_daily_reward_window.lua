-- The answer shows what the free ones look like in a story.
return Window { dim = .55, blur = 9, follow = { rule = "staysInFront" },
    Card { anchor = "bottom", dy = -64, align = "center", pt = 150, gap = 36,
        Stack { abs = true, anchor = "top", dy = -150, w = 272, h = 272, radius = 136, fill = "deep", edge = "deep_edge", edge_h = 10,
            border = "paper", border_w = 12, Icon { src = "crown", size = 170, anchor = "center" } },
        Column { w = "fill", gap = 4, align = "center",
            Text { "descriptionLabel", style = "heading", text = "2 free answers for today", w = "fill", text_align = "center" },
            Text { text = "You know them by the crown.", color = "text2" } },
        Stack { w = "fill", interactive = false,
            Answer { text = "Take the key, and his hand", cost = { "crown_stub", "2/2" }, shadow = "0 1 0" } },
        Button { "closeButton", text = "Read on", hotkey = "enter" } } }
