return Window { dim = .4, blur = 9,
    Sheet { gap = 36,
        Heading { textKey = "TXT_LEAVING_SOON" },
        Text { style = "text", textKey = "TXT_LEAVING_SOON_TEXT", w = "fill" },
        BookRow { "row", ink = "text2" },
        Row { w = "fill", gap = 24,
            Button { "quit", style = "quiet", textKey = "TXT_LEAVE", grow = 2 },
            Button { "closeButton", textKey = "TXT_READ_ON", grow = 3 } } } }
