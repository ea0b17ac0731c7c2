-- A question with tags to choose from, up to a limit. The librarian goes aside while they are scrolled.
local function tag(own)
    local on, off = { fill = "deep", edge = "deep_edge", color = "on_deep" }, { fill = "paper", edge = "edge", color = "text" }
    return Tab(with({ flow = "row", h = 120, radius = 36, edge_h = 10, px = 36, shadow = answer_shadow, on = on, off = off,
        usable = { opacity = 1 }, unusable = { opacity = .6 }, Text { "text", style = "answer", text = take(own, "text") } }, own))
end
local function row(own) return Row(with({ w = "fill", gap = 18 }, own)) end

return Stack { "stepWithSelectionInterests", w = "fill", h = "fill", color = "on_page",
    Box { "background", w = "fill", h = 1100, anchor = "bottom", fill = "page 0", fill2 = "page" },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        Speech { "dialog", speaker = "Librarian", text = "What do you like to find in a book?", goesOn = false, min_h = 0, pb = 44 },
        Scroll { "scrollView", w = "fill", h = 674, Column { "rows", w = "fill", gap = 18,
            row { "holder", template = true, tag { "tag", template = true } },
            row { tag { text = "Secrets", is_on = true }, tag { text = "Trains at night" }, tag { text = "The sea" } },
            row { tag { text = "Second chances" }, tag { text = "A good laugh", is_on = true } },
            row { tag { text = "Love letters" }, tag { text = "Theatre" }, tag { text = "Winter" } },
            row { tag { text = "Somebody who waits" }, tag { text = "Music" } },
            row { tag { text = "Doors that stay shut" }, tag { text = "Neighbours" } } } },
        Row { w = "fill", gap = 24,
            Row { w = 204, h = 144, justify = "center", radius = 36, fill = "page_card", Text { "selectedText", style = "label", text = "2 of 3" } },
            Stack { grow = 1, h = 144, PolicyBlock { active = false },
                Button { "confirmButton", text = "That’s me", motion = { kind = "fade", showFirst = true }, hotkey = "enter" } } } } }
