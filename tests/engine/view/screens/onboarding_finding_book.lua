-- The search: a book that becomes a heart, and what the librarian is at.
local function point(own)
    local done, waiting = own.state == "done", own.state == "waiting"
    return Row { own[1], w = "fill", h = 88, gap = 28, opacity = waiting and .55 or 1, now = { opacity = 1 },
        Stack { w = 64, h = 64, Icon { "spinner", src = "hourglass", size = 60, anchor = "center", active = not done,
                motion = { kind = "turn", from = 0, to = 360, seconds = .75 } },
            Icon { "iconFinal", src = "check", dark = true, size = 60, anchor = "center", active = done } },
        Text { "text", style = "row", text = own.text, grow = 1 } }
end
return Stack { "findingBook", w = "fill", h = "fill", color = "on_page",
    Box { w = "fill", h = 800, anchor = "bottom", dy = -480, fill = "page 0", fill2 = "page" },
    Box { w = "fill", h = 482, anchor = "bottom", fill = "page" },
    Column { w = "fill", px = 48, pb = 72, anchor = "bottom", align = "center", gap = 6,
        Stack { w = 620, h = 576, loop = { kind = "scale", from = 1, to = 1.03, seconds = .8, swing = true },
            Pic { src = "ui/heart_book_empty", w = "fill", h = "fill" },
            Pic { "heartLoadingBar", src = "ui/heart_book", w = "fill", h = "fill", filled = .63, fills_upwards = true } },
        Text { "heartPercentText", style = "title", text = "63 %" }, Space(14),
        Column { w = 760, point { "firstFindingPoint", text = "Your answers are read", state = "done" },
            point { "secondFindingPoint", text = "Two thousand drawers are opened" },
            point { "thirdFindingPoint", text = "The first page is dusted", state = "waiting" } } } }
