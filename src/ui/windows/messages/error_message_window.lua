return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { "headerText", textKey = "TXT_SORRY" },
        Text { "messageText", style = "text", w = "fill", textKey = "TXT_TRY_AGAIN_LATER" },
        Button { "okayButton", textKey = "TXT_OK", dy = 8, hotkey = "enter" },
        Button { "otherButton", style = "quiet", active = false } } }
