return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { "title", textKey = "TXT_PURCHASE_FAILED" },
        Text { "message", style = "text", w = "fill" },
        Button { "closeButton", textKey = "TXT_OK", dy = 8, hotkey = "enter" } } }
