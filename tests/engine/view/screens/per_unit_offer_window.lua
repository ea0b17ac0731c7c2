-- A pack by what it buys: answers. Under the price of the pack stands that of a single answer.
local function offer(name, chest, choices, diamonds, price, each, more, best)
    return PackCard { name, grow = 1, picture = chest, icon = "chests", size = 206, fill = "inlay", badge = { "more", "moreText", more },
        Row { gap = 12, Struck { "oldCount", active = false }, Text { "premiumChoicesCountText", style = "heading", text = choices } },
        Text { "premiumChoicesText", text = "answers", line = 44 },
        Row { gap = 8, Icon { src = "diamond", size = 40 }, Text { "diamondsText", style = "strong", text = diamonds } }, Space(6),
        PriceTag { "fullPrice", text = price, note = { "priceText", each }, best = best } }
end
return Window { dim = .4, blur = 9,
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "closeButton", icon = "close" }, Wallet { "wallet", diamonds = "4" } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 28,
        Row { w = "fill", radius = 36, shadow = answer_shadow,
            Row { grow = 1, min_h = 152, radius = 36, fill = "deep", edge = "deep_edge", edge_h = 10, px = 44, py = 22,
                Text { "choiceText", style = "answer", text = "Take the key, and his hand", grow = 1 } },
            Stub { "choicePrice", icon = "diamond", text = "17" }, Joint { beside = 204 } },
        Card { w = "fill", px = 36, pb = 40, gap = 48, Heading { text = "A few diamonds short" },
            Row { "offers", w = "fill", gap = 20, offer("offer1", "chest_small", "5", "85", "$1.99", "$0.39 each"),
                offer("offer2", "chest_middle", "15", "255", "$4.99", "$0.33 each", "SAVE 16%"),
                offer("offer3", "chest_large", "40", "680", "$9.99", "$0.24 each", "SAVE 37%", true) } } } }
