-- A question with tags to choose from, up to a limit. The librarian moves aside while the list is scrolled.
local on, off = { fill = "deep", edge = "deep_edge", color = "on_deep" }, { fill = "paper", edge = "edge", color = "text" }

return Window { "stepWithSelectionInterests",
    StepGround(370, 730),
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        Speech { "dialog", hasNext = false, min_h = 0, pb = 44, motion = { kind = "scale", seconds = .3, starts = "shown" } },
        Scroll { "scrollView", w = "fill", h = 674, Column { "rows", w = "fill", gap = 18,
            Row { "holder", template = true, w = "fill", gap = 18,
                Tab { "tag", template = true, flow = "row", h = 120, radius = 36, edge_h = 10, px = 36, shadow = answer_shadow,
                    on = on, off = off, unusable = { fill = "inlay", edge = "edge", color = "text2" }, Text { style = "answer" } } } } },
        Row { w = "fill", gap = 24,
            Row { w = 204, h = 144, justify = "center", radius = 36, fill = "page_card", Text { "selectedText", style = "label" } },
            Stack { grow = 1, h = 144, PolicyBlock { flow = "column", gap = 0, align = "center" },
                Button { "confirmButton", textKey = "TXT_THAT_IS_ME", active = false, hotkey = "enter",
                    motion = { kind = "fade" } } } } } }
