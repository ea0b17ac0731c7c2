-- The library, scrolled to the row that the tutorial is about.
local function book(id, title, genres, new) return BookCard { cover = "book_images/" .. id, title = title, genres = genres, new = new } end
return Window { fill = "page", Column { w = "fill", pl = 48, gap = 32, dy = -68,
        BookRow { title = "Picked for you", more = true, book("rainy_street", "Twenty Minutes of Rain", "Romance  •  Mystery"),
            book("paper_hearts", "Thursday Is Paper", "Romance  •  Comedy"), book("last_ferry", "The Very Last Ferry", "Romance  •  Mystery"),
            book("second_violin", "Soloist and Companion", "Romance  •  Drama") },
        BookRow { title = "New this week", more = true, book("two_letters", "Kindly Stop at Ten", "Comedy  •  Drama", true),
            book("night_train", "Until the Border", "Romance  •  Mystery", true), book("old_theatre", "Line, Please", "Romance  •  Mystery"),
            book("glass_garden", "Answers on Thursdays", "Romance  •  Mystery") } },
    TabBar { on = 1 } }
