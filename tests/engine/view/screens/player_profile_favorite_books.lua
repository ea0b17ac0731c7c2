-- The books with a heart, in the settings. With fewer than three, empty cards fill the row.
local function book(id, title, genres)
    return BookCard { w = 312, cover = "book_images/" .. id, title = title, genres = genres }
end
local function empty(own)
    return Stack(with({ w = 312, ratio = 4 / 3, radius = 24, fill = "page_card",
        Icon { src = "heart_empty", size = 96, opacity = .5, anchor = "center" } }, own))
end
return Column { w = "fill", gap = 20, color = "on_page",
    Row { w = "fill", justify = "between", Text { "title", style = "section", text = "Close to your heart" },
        Tappable { "seeMore", h = 60, Text { style = "small", text = "See all ›", textKey = "TXT_SEE_ALL", color = "on_page2" } } },
    Scroll { "listView2", flow = "row", gap = 24, align = "start", w = 1032, pr = 48,
        BookCard { "book", template = true, w = 312 }, empty { "empty", template = true },
        book("old_theatre", "Line, Please", "Romance  •  Mystery"), book("two_letters", "Kindly Stop at Ten", "Comedy  •  Drama"), empty {} } }
