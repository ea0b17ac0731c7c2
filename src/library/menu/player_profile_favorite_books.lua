-- The books that the player likes, in the settings. If there are fewer than three, empty cards fill the row.
return Column { w = "fill", gap = 20, color = "on_page",
    Row { w = "fill", justify = "between", Text { style = "section", textKey = "TXT_FAVOURITES" },
        Tappable { "seeMore", h = 60, Text { style = "small", textKey = "TXT_SEE_ALL", color = "on_page2" } } },
    Scroll { flow = "row", gap = 24, align = "start", w = 1032, pr = 48, BookCard { "book", template = true, w = 312 },
        Stack { "empty", template = true, w = 312, ratio = 4 / 3, radius = 24, fill = "page_card",
            Icon { src = "heart_empty", size = 96, opacity = .5, anchor = "center" } } } }
