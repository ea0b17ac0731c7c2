return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Row { w = "fill", justify = "between", align = "start", Heading { textKey = "TXT_ROW_KEY_FREE", w = 620 }, TimeLeft { "timerText" } },
        Text { style = "text", textKey = "TXT_KEY_FREE_BOOKS_DESCRIPTION", w = "fill" },
        CardBooks {},
        Button { "closeButton", textKey = "TXT_GOOD", hotkey = "enter" } } }
