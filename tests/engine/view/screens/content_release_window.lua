-- A leaf of the calendar.
local function day(name, text, is_on, more)
    local function hole(x) return Box { abs = true, anchor = "top", dx = x, dy = 14, w = 14, h = 14, radius = 7, fill = "page" } end
    return Tab { name, flow = "column", w = 130, h = 148, radius = 30, edge_h = 10, align = "center", justify = "center", pt = 24,
        group = "weekdays", is_on = is_on, on = { fill = "paper", edge = "edge", color = "text" },
        off = { fill = "bar", edge = "none", color = "on_page2" },
        Text { style = "section", size = 42, text = text }, hole(-24), hole(24), more }
end
local pulse = Box { "pulseAnimation", abs = true, anchor = "top right", dx = 6, dy = -6, w = 32, h = 32, radius = 16, fill = "lamp",
    border = "page", border_w = 5, loop = { kind = "scale", from = 1, to = 1.25, seconds = .6, swing = true } }

-- A book of the chosen day, run by `ScheduledBookView`. Its states: released, upcoming.
local function book(own)
    local id, title, chapters, text, soon = take(own, "id"), take(own, "title"), take(own, "chapters"), take(own, "text"),
        take(own, "soon", false)
    local released, upcoming = { fill = "paper", edge = "edge", color = "text" },
        { fill = "page_card", edge = "page_edge", color = "on_page" }
    local function badge(name, text, on) return Badge { name, text = text, abs = true, anchor = "bottom left", dx = 14, dy = -14,
        active = on } end
    return Row(with(with(soon and upcoming or released, { w = "fill", radius = 44, edge_h = 10, p = 32, gap = 36, align = "start",
        released = released, upcoming = upcoming,
        Stack { Pic { "bookCover", w = 336, ratio = 4 / 3, radius = 24, src = id and "book_images/" .. id },
            badge("releasedBadge", "OUT NOW", not soon), badge("upcomingBadge", "COMING", soon),
            Pic { "localizationMarkFlag", abs = true, anchor = "top right", dx = -14, dy = 14, w = 60, h = 40, radius = 8,
                active = false } },
        Column { grow = 1, min_h = 448, gap = 20, justify = "between",
            Column { w = "fill", gap = 6, Text { "bookTitle", style = "section", text = title, w = "fill", lines = 2 },
                Text { "chapters", style = "strong", text = chapters, color = soon and "lamp" or "teal",
                    released = { color = "teal" }, upcoming = { color = "lamp" } },
                Text { "description", text = text, w = "fill", lines = 4, size = 38, line = 50 } },
            Button { "readButton", style = "deep", text = "Look inside", h = 120 } } }), own))
end

-- Samples: the class makes the books of a day from their template.
local books = { book { id = "two_letters", title = "Kindly Stop at Ten", chapters = "Ch. 2",
        text = "He has stopped playing. It’s unbearable. And somebody in this town isn’t seventy." },
    book { id = "salt_and_smoke", title = "Salt and Smoke", chapters = "Ch. 1",
        text = "A lantern, nine shots, and a father who minds very little." } }

return Window { fill = "page",
    Scroll { w = "fill", h = "fill", px = 48, pt = 500, pb = 232, gap = 28,
        Column { "booksContainer", w = "fill", gap = 28, book { "book", template = true }, table.unpack(books) },
        Column { "noBookReleases", active = false, w = "fill", h = 720, align = "center", justify = "center", gap = 36,
            Icon { src = "calendar", size = 176, dark = true },
            Text { "messageText", style = "narrator", w = 800, text_align = "center", text = "Nothing comes out on this day." } } },
    Stack { w = "fill", h = 476, clip = true, fill = "page", Skyline(),
        Row { w = "fill", px = 48, pt = 40, h = 144, Text { style = "heading", text = "New this week" } },
        BooksOrNew { on = "newReleasesButton", anchor = "top", dy = 168 },
        Row { "weekdayToggleGroup", w = 984, anchor = "top", dy = 304, justify = "between",
            day("monday", "Mon"), day("tuesday", "Tue"), day("wednesday", "Wed", true), day("thursday", "Thu"),
            day("friday", "Fri", false, pulse),
            day("saturday", "Sat"), day("sunday", "Sun") } },
    TabBar { on = 1 } }
