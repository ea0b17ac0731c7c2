-- Whoever began a book on the web finds it here.
return Lamplight {
    Stack { anchor = "top", dy = 290, p = 18, radius = 36, fill = "paper", edge = "edge", edge_h = 14, shadow = paper_shadow, turn = -2.5,
        Pic { "preview", src = "book_images/rainy_street", w = 740, ratio = 4 / 3, radius = 22 } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 14, align = "center",
        Text { "header", text = "You have begun a book with us", color = "on_page2" },
        Text { "bookName", style = "heading", text = "‘Twenty Minutes of Rain’", w = "fill", text_align = "center" }, Space(18),
        Button { "continueButton", icon = "play", text = "Read on", hotkey = "enter" } } }
