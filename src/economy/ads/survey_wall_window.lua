-- The placeholder for the survey service.
return Window { dim = .6, blur = 9,
    Card { anchor = "bottom", dy = -64, gap = 32,
        Row { gap = 16, Icon { src = "chat", size = 48 }, Text { style = "caps", textKey = "TXT_SURVEYS", color = "text2" } },
        Heading { textKey = "TXT_SURVEY_QUESTION" },
        Column { w = "fill", gap = 20, Button { "answer", template = true, style = "deep" } },
        Row { w = "fill", gap = 24, px = 32, py = 26, radius = 36, fill = "inlay", Icon { src = "info", size = 64 },
            Text { textKey = "TXT_SURVEY_STAND_IN", grow = 1, line = 52 } },
        Button { "closeButton", style = "quiet", textKey = "TXT_SURVEY_LATER" } } }
