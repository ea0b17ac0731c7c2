local otto = "hero_otto/otto_male_white hero_otto/otto_smile hero_otto_uniform/otto_uniform hero_otto/front_otto_grey " ..
    "hero_otto_uniform/otto_cap"
local function offer(name, picture, gems, more, price, best)
    return PackCard { name, grow = 1, picture = picture, fill = "inlay", size = 210, badge = { "percentMore", "gemsPercentText", more },
        Row { gap = 14, Struck { "gemsWereText", active = false }, Text { "gemsText", style = "heading", text = gems } },
        Text { style = "small", text = "diamonds", line = 40 }, Space(8),
        PriceTag { "priceText", text = price, note = { "periodText", "a week" }, best = best } }
end
return Window { Pic { src = "places/platform", view = "264 0 1080 1920", w = "fill", h = "fill" },
    Figure { src = otto, w = 728, h = 1300, anchor = "top", dy = 96 },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 26, Heading { text = "The season ticket" },
        Benefit { icon = "ticket", text = "Every chapter without a ticket" },
        Benefit { icon = "diamond", text = "Diamonds at once, as many as you choose" }, Space(4),
        Row { "offerItems", w = "fill", gap = 20, offer("offer1", "chest_small", "50", nil, "$4.99"),
            offer("offer2", "chest_middle", "120", "+45%", "$7.99"),
            offer("offer3", "chest_large", "260", "+95%", "$12.99", true) },
        Terms { renewal = "Renews weekly. End it at any time in Settings." } } }
