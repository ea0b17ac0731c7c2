-- It comes out of the right edge like a bookmark; hidden it stands 290 further right.
return Tappable { "button", anchor = "right", flow = "row", h = 148, radius = 40, fill = "page_card", color = "on_page",
    edge = "page_edge", edge_h = 10, pl = 24, pr = 84, gap = 18, dx = 48, press = true, showShiftX = 48, hideShiftX = 338,
    Icon { "prize", src = "chest_small", size = 104, motion = { kind = "scale", from = 1, to = 1.1, seconds = .4 } },
    Column { Text { "completedChallengesLabel", style = "section", text = "2/4" },
        Text { "timer", style = "small", text = "23:14:06", color = "on_page2", dy = -4 } },
    Pic { "hand", src = "ui/hand", w = 150, h = 218, fit = "contain", abs = true, dx = 10, dy = 120, active = false } }
