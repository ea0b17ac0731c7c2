-- The button of a weekday, which looks like a calendar sheet.
local function day(name, more)
    local function hole(x) return Box { abs = true, anchor = "top", dx = x, dy = 14, w = 14, h = 14, radius = 7, fill = "page" } end
    return Tab { name, flow = "column", w = 130, h = 148, radius = 30, edge_h = 10, align = "center", justify = "center", pt = 24,
        group = "weekdays", on = { fill = "paper", edge = "edge", color = "text" },
        off = { fill = "bar", edge = "none", color = "on_page2" },
        Text { style = "section", size = 42, textKey = "TXT_SHORT_" .. name:upper() }, hole(-24), hole(24), more }
end
local pulse = Box { "pulseAnimation", abs = true, anchor = "top right", dx = 6, dy = -6, w = 32, h = 32, radius = 16, fill = "lamp",
    border = "page", border_w = 5, loop = { kind = "scale", from = 1, to = 1.25, seconds = .6, swing = true } }

-- A book of the chosen day, controlled by `ScheduledBookView`. Its states are "released" and "upcoming".
local released, upcoming = { fill = "paper", edge = "edge", color = "text" }, { fill = "page_card", edge = "page_edge", color = "on_page" }
local function badge(name, key) return Badge { name, textKey = key, abs = true, anchor = "bottom left", dx = 14, dy = -14 } end
local book = Row(with(released, { "book", template = true, w = "fill", radius = 44, edge_h = 10, p = 32, gap = 36, align = "start",
    released = released, upcoming = upcoming,
    Stack { Pic { "bookCover", w = 336, ratio = 4 / 3, radius = 24 }, badge("releasedBadge", "TXT_OUT_NOW"), badge("upcomingBadge", "TXT_COMING"),
        Pic { "localizationMarkFlag", abs = true, anchor = "top right", dx = -14, dy = 14, w = 60, h = 40, radius = 8, active = false } },
    Column { grow = 1, min_h = 448, gap = 20, justify = "between",
        Column { w = "fill", gap = 6, Text { "bookTitle", style = "section", w = "fill", lines = 2 },
            Text { "chapters", style = "strong", color = "teal", released = { color = "teal" }, upcoming = { color = "lamp" } },
            Text { "description", w = "fill", lines = 4, size = 38, line = 50 } },
        Button { "readButton", style = "deep", textKey = "TXT_LOOK_INSIDE", h = 120 } } }))

return Window { fill = "page",
    Scroll { w = "fill", h = "fill", px = 48, pt = 500, pb = 232, gap = 28,
        Column { "booksContainer", w = "fill", gap = 28, book },
        Column { "noBookReleases", active = false, w = "fill", h = 720, align = "center", justify = "center", gap = 36,
            Icon { src = "calendar", size = 176, dark = true },
            Text { "messageText", style = "narrator", w = 800, text_align = "center", textKey = "TXT_NOTIFICATIONS_ENABLED" } } },
    HeadGround(476),
    Stack { w = "fill", h = 476,
        Row { w = "fill", px = 48, pt = 40, h = 144, Text { style = "heading", textKey = "TXT_ROW_CONTENT_RELEASE" } },
        BooksOrNew { on = "newReleasesButton", w = 984, anchor = "top", dy = 168 },
        Row { "weekdayToggleGroup", w = 984, anchor = "top", dy = 304, justify = "between",
            day "monday", day "tuesday", day "wednesday", day "thursday", day("friday", pulse), day "saturday", day "sunday" } } }
