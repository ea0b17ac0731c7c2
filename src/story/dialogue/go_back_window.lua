return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        NameTag { "nameLabel" },
        Heading { textKey = "TXT_MISSED_ANSWER" },
        Text { style = "text", textKey = "TXT_MISSED_ANSWER_TEXT", w = "fill" },
        Row { w = "fill", gap = 24,
            Button { "closeButton", style = "quiet", textKey = "TXT_CONTINUE", grow = 2 },
            Button { "goBack", textKey = "TXT_CHOOSE_AGAIN", grow = 3 } } } }
