local function book(name, title, new)
    return Column { w = 268, gap = 12,
        Stack { w = 268, Cover { src = "book_images/" .. name }, new and Badge { text = "NEW", abs = true, anchor = "bottom left", dx = 12, dy = -12 } },
        Text { style = "small", text = title, w = 268, lines = 1, color = "on_page", weight = 600, size = 34 } }
end
local function shelf(name, books)
    books.gap, books.align, books.w = 24, "start", "fill"
    return Column { gap = 20, w = "fill",
        Row { w = 984, justify = "between", Text { style = "section", text = name }, Text { style = "small", text = "See all ›", color = "on_page2" } },
        Scroll(with({ flow = "row" }, books)) }
end
return Window { fill = "page",
    Pic { src = "rainy_street_preview/rainy_street_preview", view = "330 0 870 560", w = "fill", h = 696 }, Cut { dy = 590 },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Pic { src = "interface/logo_light", w = 296, h = 96, fit = "contain" },
        Wallet { diamonds = "340", tickets = "3" } },
    Column { w = "fill", px = 48, pt = 700, gap = 22, Text { style = "title", text = "The Rainy Street" },
        Row { w = "fill", gap = 48, Column { grow = 1, gap = 18, Text { text = "Chapter 7 of 12" }, PageProgress { filled = .55 } },
            Button { text = "Read on", icon = "play", w = 420 } } },
    Column { w = "fill", pl = 48, pt = 1020, gap = 44,
        shelf("New chapters today", { book("salt_and_smoke", "Salt and Smoke", true), book("paper_hearts", "Paper Hearts", true),
            book("glass_garden", "The Glass Garden"), book("last_ferry", "Last Ferry") }),
        shelf("For a long, dark evening", { book("night_train", "Night Train"), book("old_theatre", "The Old Theatre"),
            book("second_violin", "Second Violin"), book("two_letters", "Two Letters") }) },
    TabBar { on = 1 } }
