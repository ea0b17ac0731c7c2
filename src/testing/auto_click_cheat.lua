-- Lies above everything else but only takes touches on its own elements.
return Stack { w = "fill", h = "fill", order = 30004,
    Row { anchor = "top left", dx = 16, dy = 190, h = 104, px = 24, gap = 20, radius = 30, fill = "paper", edge = "edge", color = "text",
        Toggle { "enableToggle" }, Slider { "speedControl", w = 260 }, Text { "speedText", style = "tool", min_w = 190 } },
    Stack { "pointer", anchor = "bottom", dy = -84, w = 132, h = 132,  -- on the last answer
        Box { "pulse", w = 132, h = 132, radius = 66, anchor = "center", fill = "lamp .5",
            loop = { kind = "scale", from = .7, to = 1.1, seconds = .5, swing = true } },
        Box { w = 60, h = 60, radius = 30, anchor = "center", fill = "lamp", border = "page", border_w = 6 } } }
