return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { "headerText", textKey = "TXT_DELETE_ACCOUNT_TITLE" },
        Text { "messageText", style = "text", w = "fill", textKey = "TXT_DELETE_ACCOUNT_WARNING" },
        Row { w = "fill", gap = 24, dy = 8,
            Button { "okayButton", style = "quiet", grow = 1 },
            Button { "cancelButton", textKey = "TXT_CANCEL", grow = 1, hotkey = "enter" } } } }
