local card = Column { "card", anchor = "top", dy = 30, w = 860, h = 970, radius = 28, fill = "#fbf2e1", edge = "#cdb48e", edge_h = 12,
    shadow = paper_shadow, p = 36, turn = -3.5, Pic { "avatar", w = "fill", h = 876, radius = 10 } }
local seal = Pic { "seal", src = "ui/seal", w = 250, h = 250, anchor = "top", dx = 350, dy = 806, turn = 8,
    motion = { kind = "scale", from = 1.6, to = 1, seconds = .25, starts = "shown", delay = .4 } }

return Window { fill = "page",
    Pic { src = "ui/rays", tint = "#1a2d3b", w = 1920, h = 1920, anchor = "top", dy = -180 },
    Box { w = "fill", h = 440, anchor = "top", dy = 1304, fill = "page 0", fill2 = "page" },
    Pic { src = "ui/garland", w = "fill", h = 380 },
    Showcase(Stack { w = 1080, h = 1160, anchor = "center", card, seal },
        Column { w = "fill", px = 48, pb = 64, gap = 10, align = "center",
            Text { style = "title", textKey = "TXT_MATCH" },
            Text { "descriptionText", color = "on_page2" }, Space(20),
            Button { "startChatButton", icon = "chat", hotkey = "enter" } }),
    Row { pl = 48, pt = 40, Round { "closeButton", icon = "close" } } }
