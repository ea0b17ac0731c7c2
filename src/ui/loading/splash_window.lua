return Window { fill = "page",
    Pic { src = "interface/splash", w = "fill", h = "fill" },
    Pic { src = "interface/logo_light", fit = "contain", w = 640, h = 208, anchor = "top", dy = 150 },
    Column { "progress", anchor = "bottom", dy = -140, w = 720, gap = 24, align = .5, active = false,
        Text { style = "small", textKey = "TXT_OPENING_LIBRARY" },
        ProgressBar { "bar", w = "fill", h = 16, radius = 8, fill = "page_track", bar = "lamp" } } }
