return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_ONE_QUESTION" },
        Text { style = "text", w = "fill", textKey = "TXT_HOW_WAS_IT" },
        Layout "new_rate_panel",
        Row { w = "fill", gap = 24,
            Button { "closeButton", style = "quiet", textKey = "TXT_NOT_NOW", grow = 2 },
            Button { "submitButton", textKey = "TXT_SEND", grow = 3, is_enabled = false } } } }
