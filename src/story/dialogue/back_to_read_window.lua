return Window { fill = "page",
    Column { w = "fill", h = "fill", pt = 120, pb = 64, gap = 48,
        Column { w = "fill", px = 48, gap = 12, Text { style = "heading", textKey = "TXT_LEAVING_SOON", w = "fill" }, Stroke {} },
        Scroll { w = "fill", grow = 1, pl = 48, gap = 44, BookRow { "row" } },
        Row { w = "fill", px = 48, gap = 24,
            Button { "quit", style = "page", textKey = "TXT_LEAVE", grow = 2 },
            Button { "closeButton", textKey = "TXT_READ_ON", grow = 3 } } } }
