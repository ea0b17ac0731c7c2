-- Six offers. Each of them shows its content, price and period.
local otto = "hero_otto/otto_male_white hero_otto/otto_smile hero_otto_uniform/otto_uniform hero_otto/front_otto_grey " ..
    "hero_otto_uniform/otto_cap"
local function amount(name, icon, text)
    return Row { gap = 12, active = text ~= nil, Icon { src = icon, size = icon == "ticket" and 60 or 52 },
        Text { name, style = "section", text = text } }
end
-- What the player gets immediately, and what is repeated in each interval.
local function brings(diamonds, interval)
    return Column { w = 500, gap = 2, Row { gap = 14, amount("diamondsAmountLabel", "diamond", diamonds),
            amount("ticketsAmountLabel", "ticket"), Text { text = "at once" }, Stack { "more", active = false, Badge { "moreLabel" } } },
        Text { "interval", text = interval, active = interval ~= nil, w = "fill", line = 50 } }
end
local function small(name, what, picture, diamonds, price, period)
    return PackCard { name, grow = 1, picture = picture, size = 150, badge = { "more", "moreLabel" },
        Text { "kind", style = "small", text = what, weight = 700 }, amount("diamondsAmountLabel", "diamond", diamonds), Space(4),
        PriceTag { "label", text = price, note = { "periodLabel", period } } }
end
return Window { fill = "page", Skyline(),
    Column { w = "fill", px = 48, pt = 40, gap = 24,
        Row { w = "fill", h = 104, gap = 32, Text { style = "heading", text = "The ticket office", grow = 1 },
            Round { "closeButton", icon = "close" } },
        MemberCard { "main", picture = otto, view = "60 20 470 400", wide = 446, high = 380,
            Text { style = "section", text = "The season ticket" },
            Text { text = "No tickets needed, and 3 free answers a day", w = 490, line = 52 },
            brings("100", "and 50 every 7 days"), Space(6),
            Button { "buyButton", text = "", gap = 24, Struck { "oldPriceLabel", type = "body", color = "on_red", active = false },
                Row { "priceLabel", Text { "label", style = "label", text = "$29.99 a month" } } } },
        Row { "lovelyPack", w = "fill", min_h = 352, radius = 44, fill = "paper", edge = "edge", edge_h = 10, clip = true, gap = 32, pr = 36,
            Pic { src = "interface/pack_lovely", view = "268 0 427 480", w = 304, h = "fill" },
            Column { grow = 1, py = 18, gap = 2, Text { style = "section", text = "Quenvel Club" },
                Text { text = "No ads, 10 diamonds a day", w = "fill", line = 50 }, brings("90"), Space(4),
                Tappable { "buyButton", w = "fill", press = true,
                    PriceTag { "rawPriceLabel", text = "$17.99", note = { "label", "for 3 months" } } } },
            Badge { "popular", active = false, abs = true, anchor = "bottom left", dx = 16, dy = -26 } },
        Row { w = "fill", gap = 24, small("leftSmallBox", "Club", "chest_small", "10", "$2.99", "a week"),
            small("midSmallBox", "Club", "chest_middle", "30", "$6.99", "a month"),
            small("rightSmallBox", "Season ticket", "chest_large", "30", "$8.99", "a week") },
        Row { "inAppOffer", w = "fill", h = 140, radius = 44, fill = "page_card", edge = "page_edge", edge_h = 10, px = 36, gap = 28,
            amount("diamondsAmountLabel", "diamond", "320"), amount("ticketsAmountLabel", "ticket"), Box { grow = 1 },
            Text { text = "just once", color = "on_page2" },
            Tappable { "buyButton", w = 300, press = true, PriceTag { "priceLabel", text = "$9.99" } } },
        Column { w = "fill", align = "center", dy = -6,
            Text { "renewal", text = "Memberships renew until you end them in Settings.", w = "fill", text_align = "center", line = 48 },
            Tappable { "restore", h = 60, Text { style = "small", text = "Restore purchases ›", color = "on_page2", anchor = "center" } } } } }
