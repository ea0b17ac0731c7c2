-- The filter button is in the state "on" while a genre is chosen, otherwise in the state "off".
local off, on = { fill = "page_card", edge = "page_edge", color = "on_page" },
    { fill = "lamp", edge = "lamp_edge", color = "on_lamp" }
local filter = Tappable(with(off, { "filterButton", flow = "row", h = 104, px = 30, gap = 18, radius = 34, edge_h = 8,
    press = true, on = on, off = off,
    Stack { w = 52, h = 52, Icon { src = "filter", size = 52, dark = true, on = { active = false }, off = { active = true } },
        Icon { src = "filter", size = 52, plain = true, active = false, on = { active = true }, off = { active = false } } },
    Text { style = "strong" } }))

return Window { fill = "page", Skyline(),
    Column { w = "fill", h = "fill",
        Column { w = "fill", px = 48, pt = 40, pb = 24, gap = 24,
            Row { w = "fill", h = 104, justify = "between", Text { "title", style = "heading" }, filter },
            BooksOrNew { on = "booksButton", active = false } },
        Scroll { "scrollContent", w = "fill", grow = 1, px = 48, pt = 12, pb = 232,
            Grid { w = "fill", columns = 3, gap = { 24, 40 }, BookCard { "book", template = true, w = 312, views = "" } },
            Column { "noBooks", active = false, w = "fill", h = 900, align = "center", justify = "center", gap = 36,
                Icon { src = "heart_empty", size = 176, opacity = .7 },
                Text { style = "narrator", w = 800, text_align = "center", textKey = "TXT_NO_FAVOURITES" } } } },
    Tappable { "fadeButton", active = false, hotkey = "escape", w = "fill", h = "fill", fill = "veil .4", motion = { starts = "shown" } },
    Sheet { "filter", active = false, pb = 296, motion = { kind = "slideIn", distance = 1000, seconds = .26, showFirst = true },
        Heading { textKey = "TXT_WHAT_WOULD_YOU_LIKE" },
        Scroll { w = "fill", h = 296, Grid { w = "fill", columns = 2, gap = { 24, 20 }, Tick { "badge", template = true } } },
        Row { w = "fill", gap = 24, Button { "clearButton", style = "quiet", textKey = "TXT_CLEAR_ALL", grow = 2 },
            Button { "doneButton", textKey = "TXT_SHOW_THE_BOOKS", grow = 3 } } } }
