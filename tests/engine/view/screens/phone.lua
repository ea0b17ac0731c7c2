local figures = Layout "figures"
return Window { dim = .6, blur = 12,
    Phone { name = "Mia", status = "on the night ferry", figure = figures.mia "surprised",
        Column { w = "fill", grow = 1, px = 32, py = 28, gap = 20, justify = "end",
            Row { w = "fill", justify = "center", Text { style = "small", text = "Tonight, 21:40", color = "text2" } },
            Bubble { mine = true, text = "Are you on board?" },
            Bubble { text = "He is here. On the upper deck, with the red suitcase." },
            Row { w = "fill", Pic { src = "places/harbour", view = "130 408 930 645", w = 620, h = 430, radius = 40 } },
            Bubble { mine = true, text = "Does he know that you saw him?" },
            Bubble { text = "He just waved at me." } },
        Column { w = "fill", px = 32, pt = 28, pb = 40, gap = 18, fill = "inlay",
            PhoneAnswer { text = "Get off the ship. Now." }, PhoneAnswer { text = "Wave back." },
            PhoneAnswer { text = "Call the harbour police", cost = { "diamond", "10" } } } } }
