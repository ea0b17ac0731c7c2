-- A question with tags to choose from, up to a limit. The librarian moves aside while the list is scrolled.
return Window { "stepWithSelectionInterests",
    StepGround(370, 730),
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        StepQuestion(),
        Scroll { "scrollView", w = "fill", h = 674, Column { "rows", w = "fill", gap = 18,
            Row { "holder", template = true, w = "fill", gap = 18,
                StepOption { "tag", h = 120, px = 36, Text { style = "answer" } } } } },
        Row { w = "fill", gap = 24,
            Row { w = 204, h = 144, justify = "center", radius = 36, fill = "page_card", Text { "selectedText", style = "label" } },
            Stack { grow = 1, h = 144, PolicyBlock { flow = "column", gap = 0, align = "center" },
                Button { "confirmButton", textKey = "TXT_THAT_IS_ME", active = false, hotkey = "enter",
                    motion = { kind = "fade" } } } } } }
