-- Samples: the class makes cards and badges from their templates.
local function card(id, title, genres, own)
    return BookCard(with({ w = 312, cover = "book_images/" .. id, title = title, genres = genres, views = "" }, own or {}))
end
local books = {
    card("rainy_street", "Twenty Minutes of Rain", "Romance  •  Mystery", { read = .4 }),
    card("night_train", "Until the Border", "Romance  •  Mystery", { new = true }),
    card("glass_garden", "Answers on Thursdays", "Romance  •  Mystery"),
    card("last_ferry", "The Very Last Ferry", "Romance  •  Mystery"),
    card("old_theatre", "Line, Please", "Romance  •  Mystery"),
    card("two_letters", "Kindly Stop at Ten", "Comedy  •  Drama"),
    card("paper_hearts", "Thursday Is Paper", "Romance  •  Comedy"),
    card("second_violin", "Soloist and Companion", "Romance  •  Drama"),
    card("salt_and_smoke", "Salt and Smoke", "Romance  •  Drama", { new = true }) }
local badges = { Tick { icon = "mood_romantic", text = "Romance" }, Tick { icon = "search", text = "Mystery", is_on = true },
    Tick { icon = "genre_drama", text = "Drama" }, Tick { icon = "genre_comedy", text = "Comedy" } }

-- While a genre is ticked the button shows its state "on", else "off".
local off, on = { fill = "page_card", edge = "page_edge", color = "on_page" },
    { fill = "lamp", edge = "lamp_edge", color = "on_lamp" }
local filter = Tappable(with(off, { "filterButton", flow = "row", h = 104, px = 30, gap = 18, radius = 34, edge_h = 8,
    press = true, on = on, off = off,
    Icon { src = "filter", size = 52, dark = true, on = { active = false }, off = { active = true } },
    Icon { src = "filter", size = 52, plain = true, active = false, on = { active = true }, off = { active = false } },
    Text { style = "strong", text = "Genres" } }))

return Window { fill = "page",
    Scroll { "scrollContent", w = "fill", h = "fill", px = 48, pt = 312, pb = 232,
        Grid { "grid", w = "fill", columns = 3, gap = { 24, 40 },
            BookCard { "book", template = true, w = 312, views = "" }, table.unpack(books) } },
    Stack { w = "fill", h = 288, clip = true, fill = "page", Skyline(),
        Row { w = "fill", px = 48, pt = 40, h = 144, justify = "between",
            Text { "title", style = "heading", text = "The shelves" }, filter },
        BooksOrNew { on = "booksButton", anchor = "top", dy = 168 } },
    Tappable { "fadeButton", hotkey = "escape", w = "fill", h = "fill", fill = "veil .4" },
    Sheet { "filter", pb = 296, motion = { kind = "slideIn", distance = 900, starts = "shown" },
        Heading { text = "What would you like?" },
        Scroll { "scrollGenres", w = "fill", h = 296,
            Grid { "selector", w = "fill", columns = 2, gap = { 24, 20 }, Tick { "badge", template = true }, table.unpack(badges) } },
        Row { w = "fill", gap = 24, Button { "clearButton", style = "quiet", text = "Clear all", grow = 2 },
            Button { "doneButton", text = "Show the books", grow = 3 } } },
    TabBar { on = 2 } }
