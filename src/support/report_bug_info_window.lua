return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64, pt = 250,
        Pic { src = "ui/letterbox", w = 460, h = 460, fit = "contain", abs = true, anchor = "top", dy = -236 },
        Heading { "headerLabel", textKey = "TXT_ISSUE_2_1" },
        Text { "infoLabel", style = "text", w = "fill" },
        Button { "okayButton", textKey = "TXT_GOOD", dy = 8, hotkey = "escape" } } }
