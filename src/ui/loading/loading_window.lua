return Window { fill = "page",
    Pic { "background", w = "fill", h = "fill", fx = .15, fy = 0 },  -- some pictures have text at the upper left
    Pic { "logo", src = "interface/logo_light", fit = "contain", w = 480, h = 156, anchor = "top", dy = 56 },
    Box { anchor = "bottom", w = "fill", h = 620, fill = "#14222f00", fill2 = "page" },
    Column { anchor = "bottom", dy = -96, w = 720, gap = 24, align = .5,
        Button { "home", style = "page", icon = "home", textKey = "BTN_BACK_TO_LIBRARY", active = false },
        Button { "otherButton", style = "page", active = false },
        Space(12),
        Button { "reportButton", style = "ghost", textKey = "TXT_LOADING_HANGS", reportBug = true, reportAfter = 30 },
        Text { "percentage", style = "strong" },
        ProgressBar { "bar", w = "fill", h = 16, radius = 8, fill = "page_track", bar = "lamp" } } }
