return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { "titleLabel" },
        Text { "infoLabel", style = "text", w = "fill" },
        Row { w = "fill", gap = 24, dy = 8,
            Button { "noButton", style = "quiet", textKey = "TXT_NO", grow = 2 },
            Button { "yesButton", textKey = "TXT_YES", grow = 3, hotkey = "enter" } } } }
