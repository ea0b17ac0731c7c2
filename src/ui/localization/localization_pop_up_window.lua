return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_LANGUAGE_FOUND" },
        Text { "description", style = "text", w = "fill", textKey = "TXT_LANGUAGE_FOUND_TEXT" },
        Button { "continueButton", textKey = "TXT_CONTINUE", dy = 8, hotkey = "enter" } } }
