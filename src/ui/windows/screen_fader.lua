return Window { fill = "page", order = 21000,
    Pic { "image", w = "fill", h = "fill" },
    Box { "heart", anchor = "center", w = 216, h = 216, radius = 108, fill = "page",
        Icon { src = "heart_full", size = 120, anchor = "center", loop = { kind = "scale", from = .92, to = 1.08, seconds = .45, swing = true } } } }
