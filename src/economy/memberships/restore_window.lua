return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_ALREADY_MEMBER" },
        Text { style = "text", textKey = "TXT_ALREADY_MEMBER_INFO", w = "fill" },
        Row { w = "fill", gap = 24, dy = 8, Button { "closeButton", style = "quiet", textKey = "TXT_NOT_NOW", grow = 2 },
            Button { "restoreButton", textKey = "TXT_RESTORE", grow = 3, hotkey = "enter" } } } }
