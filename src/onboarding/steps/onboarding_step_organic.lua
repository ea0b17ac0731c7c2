-- One of several offers, with a picture.
return Window { "stepOrganic", active = false,
    Box { w = "fill", h = 1100, anchor = "bottom", fill = "page 0", fill2 = "page" },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24, align = "center",
        Pic { "image", w = 620, h = 620, fit = "contain" }, PageProgress { "progressBar" },
        StepQuestion(),
        Row { w = "fill", gap = 24, Button { "closeButton", style = "quiet", textKey = "TXT_NOT_NOW", grow = 2 },
            Button { "confirmButton", textKey = "TXT_YES_PLEASE", grow = 3, hotkey = "enter" } } } }
