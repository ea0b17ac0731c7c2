-- The search for a book: a heart that fills up, and the steps of the search.
local function point(name, textKey)
    return Row { name, w = "fill", h = 88, gap = 28,
        Stack { w = 64, h = 64, Icon { "spinner", src = "hourglass", size = 60, anchor = "center" },
            Icon { "iconFinal", src = "check", dark = true, size = 60, anchor = "center", active = false } },
        Text { "text", style = "row", textKey = textKey, grow = 1, opacity = .55 } }
end

return Window { "findingBook",
    StepGround(480, 800),
    Column { w = "fill", px = 48, pb = 72, anchor = "bottom", align = "center", gap = 6,
        Stack { w = 620, h = 576, loop = { kind = "scale", from = 1, to = 1.03, seconds = .8, swing = true },
            Pic { src = "ui/heart_book_empty", w = "fill", h = "fill" },
            Pic { "heartLoadingBar", src = "ui/heart_book", w = "fill", h = "fill", filled = 0, fills_upwards = true } },
        Text { "heartPercentText", style = "title" }, Space(14),
        Column { w = 760, point("firstFindingPoint", "TXT_SEARCH_ANSWERS"), point("secondFindingPoint", "TXT_SEARCH_DRAWERS"),
            point("thirdFindingPoint", "TXT_SEARCH_PAGE") } } }
