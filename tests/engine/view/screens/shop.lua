local function pack(picture, number, price, best)
    return Column { w = 312, radius = 36, fill = "paper", edge = "edge", edge_h = 10, align = "center", pt = 20, pb = 18, gap = 2,
        Pic { src = "interface/" .. picture, w = 220, h = 192, fit = "contain" }, Text { style = "heading", text = number, size = 54, line = 62 },
        Row { w = 276, h = 92, radius = 26, justify = "center", fill = best and "red" or "deep", dy = 4, Text { style = "strong", text = price } }, Space(4),
        best and Badge { text = "BEST VALUE", abs = true, anchor = "top", dy = -28 } }
end
return Window { fill = "page", Skyline(), Column { w = "fill", px = 48, pt = 40, gap = 30,
    Row { w = "fill", h = 104, justify = "between", Text { style = "heading", text = "Shop" }, Wallet { diamonds = "340", tickets = "3" } },
    Row { w = "fill", h = 300, radius = 44, fill = "member", edge = "member_edge", edge_h = 10, clip = true,
        Column { grow = 1, pl = 44, gap = 8, Text { style = "section", text = "The season ticket" },
            Text { text = "Every chapter at once, no ads. From €4.00 a month ›", w = 540 } },
        Pic { src = "interface/librarian_smile", view = "120 20 390 290", w = 390, h = 290 } },
    Row { w = "fill", h = 132, radius = 36, fill = "page_card", edge = "page_edge", px = 36, gap = 28, Icon { src = "advertisement", size = 72, dark = true },
        Column { grow = 1, Text { style = "strong", text = "Watch an ad, get 3 diamonds" }, Text { style = "small", text = "4 left today", color = "on_page2", dy = -4 } },
        Text { style = "section", text = "›" } },
    Text { style = "section", text = "Diamonds" },
    Row { w = "fill", justify = "between", pack("diamonds_1", "50", "€1.99"), pack("diamonds_2", "140", "€4.99"), pack("diamonds_3", "320", "€9.99", true) },
    Text { style = "section", text = "Tickets" },
    Row { w = "fill", justify = "between", pack("tickets_1", "5", "€0.99"), pack("tickets_2", "15", "€2.49"), pack("tickets_3", "40", "€5.99") } },
    TabBar { on = 3 } }
