-- The rating, followed by similar books.
local function book(id, title) return BookCard { w = 276, ink = "text2", cover = "book_images/" .. id, title = title } end
return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Column { "ratePanelObject", w = "fill", gap = 28, Heading { text = "You are among the first" },
            Text { style = "text", w = "fill", text = "How do you like “Kindly Stop at Ten” so far?" }, Layout "new_rate_panel" },
        Column { "recommendationsPanel", active = false, w = "fill", gap = 28, Heading { text = "Until it goes on" },
            Row { "bookViewHolder", w = "fill", gap = 24, align = "start", BookCard { "book", template = true, w = 276, ink = "text2" },
                book("rainy_street", "Twenty Minutes of Rain"), book("old_theatre", "Line, Please"), book("night_train", "Until the Border") } },
        Row { w = "fill", gap = 24, Button { "closeButton", style = "quiet", text = "Not now", grow = 2 },
            Button { "submitButton", text = "Send", grow = 3 } } } }
