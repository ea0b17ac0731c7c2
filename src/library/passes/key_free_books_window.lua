return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Row { w = "fill", justify = "between", align = "start", Heading { textKey = "TXT_ROW_KEY_FREE", w = 620 }, TimeLeft { "timerText" } },
        Text { style = "text", textKey = "TXT_KEY_FREE_BOOKS_DESCRIPTION", w = "fill" },
        -- Up to three books are centered; more scroll.
        Row { w = "fill", justify = "center", Scroll { flow = "row", gap = 14, align = "start", max_w = 880,
            BookCard { "book", template = true, w = 284, ink = "text2" } } },
        Button { "closeButton", textKey = "TXT_TO_THE_SHELVES", hotkey = "enter" } } }
