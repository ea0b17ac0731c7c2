return Column { "ratePanel", w = "fill", gap = 28, color = "text",
    Stars { "starsController" },
    Column { "feedbackPanel", active = false, w = "fill",
        Field { "feedbackInputField", multiline = true, h = 260, hintKey = "TXT_WHAT_WAS_MISSING" } } }
