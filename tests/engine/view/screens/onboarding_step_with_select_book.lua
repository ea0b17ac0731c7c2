-- Books are answers, too: the whole card is the button.
local function book(own)
    return Stack { own[1], w = "fill",
        motion = { kind = "slideIn", side = "right", distance = 600, seconds = .4, starts = "shown" },
        Tappable { "readButton", flow = "row", w = "fill", h = 330, radius = 44, fill = "paper", color = "text", edge = "edge", edge_h = 10,
            shadow = answer_shadow, pl = 26, pr = 36, gap = 32, press = true,
            Pic { "image", src = own.cover, w = 204, h = 272, radius = 18 },
            Column { grow = 1, gap = 4, Text { "bookNameLabel", style = "section", text = own.name, w = "fill", lines = 2 },
                Row { w = "fill", gap = 16, Text { "genresLabel", style = "small", weight = 700, text = own.genres, color = "teal", grow = 1 },
                    Text { style = "small", weight = 700, text = "Read ›" } },
                Text { "descriptionLabel", style = "small", text = own.text, w = "fill", lines = 2, dy = 8 } } } }
end
return Stack { "stepWithSelectBook", w = "fill", h = "fill", color = "on_page",
    Box { w = "fill", h = 420, dy = 480, fill = "page 0", fill2 = "page" }, Box { w = "fill", h = 1021, anchor = "bottom", fill = "page" },
    Column { "items", w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 22,
        Speech { "dialog", speaker = "Librarian", text = "These were waiting for you.", goesOn = false, min_h = 0, pb = 44 },
        book { "1", cover = "book_images/rainy_street", name = "Twenty Minutes of Rain", genres = "Romance · Mystery",
            text = "An awning, a stranger’s foot, and a photograph that knows how you stand." },
        book { "2", cover = "book_images/night_train", name = "Until the Border", genres = "Romance · Mystery",
            text = "A stranger needs a wife before the third knock at the door." },
        book { "3", cover = "book_images/old_theatre", name = "Line, Please", genres = "Romance · Mystery",
            text = "A love letter in the prompter’s box, and nobody has prompted since spring." } } }
