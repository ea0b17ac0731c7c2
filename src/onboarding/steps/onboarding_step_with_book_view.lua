-- A single book, and a button to continue without it.
return Window { "stepWithBookView", active = false,
    Box { w = "fill", h = 1100, anchor = "bottom", fill = "page 0", fill2 = "page" },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        StepQuestion(),
        OnboardingBook { "bookView" },
        Button { "closeButton", style = "quiet", textKey = "TXT_NOT_NOW" } } }
