local noah = "hero_noah/noah_male_black hero_noah/noah_smile hero_noah/noah_waistcoat hero_noah/front_noah_curls"
return Window { Scene { place = "cafe", Figure { src = noah, w = 728, h = 1300, anchor = "top", dy = 80 } },
    Row { w = "fill", px = 48, pt = 40, justify = "between", EndsIn { text = "5h 12m" }, Round { "closeButton", icon = "close" } },
    Sheet { gap = 26,
        Column { w = "fill", gap = 2, Text { style = "caps", text = "QUENVEL CLUB", color = "text2" },
            Heading { text = "There is a seat left for you" } },
        Benefit { icon = "diamond", text = "10 diamonds every day" },
        Benefit { icon = "no_ads", text = "No ads between the chapters" },
        Benefit { icon = "back", text = "Go back to an answer you missed" },
        Row { w = "fill", px = 36, py = 26, gap = 28, radius = 36, fill = "inlay",
            Column { grow = 1, Text { "freeTrialLabel", style = "row", text = "Begin with 3 free days", w = "fill" },
                Text { "priceLabel", text = "then $6.99 a month", w = "fill", line = 52 } }, Toggle { "switcher", is_on = true } },
        Button { "buyButton", text = "Begin the free days" },
        Terms { renewal = "Renews monthly. End it at any time in Settings." } } }
