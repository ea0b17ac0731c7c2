return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_UPSELL_LEAVE" },
        Text { style = "text", textKey = "TXT_UPSELL_LEAVE_INFO", w = "fill" },
        Row { w = "fill", gap = 24, dy = 8,
            Button { "okButton", style = "quiet", textKey = "TXT_YES", grow = 2 },
            Button { "dismissButton", textKey = "TXT_BACK_TO_OFFER", grow = 3 } } } }
