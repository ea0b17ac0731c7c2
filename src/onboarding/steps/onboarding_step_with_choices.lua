-- A question with two answers.
return Window { "stepWithChoices", active = false,
    Box { w = "fill", h = 900, anchor = "bottom", fill = "page 0", fill2 = "page" },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        StepQuestion(),
        Row { w = "fill", gap = 24, Button { "cancelButton", style = "quiet", textKey = "TXT_NO", grow = 2 },
            Button { "confirmButton", textKey = "TXT_YES", grow = 3, hotkey = "enter" } } } }
