return Window { dim = .4, blur = 9,
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "closeButton", icon = "close" }, Wallet { "wallet", diamonds = "" } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 28,
        Row { w = "fill", radius = 36, shadow = answer_shadow,
            Row { grow = 1, min_h = 152, radius = 36, fill = "deep", edge = "deep_edge", edge_h = 10, px = 44, py = 22,
                Text { "choiceText", style = "answer", grow = 1 } },
            Stub { "choicePrice", icon = "diamond" }, Joint { beside = 204 } },
        Card { w = "fill", px = 36, pb = 40, gap = 48, Heading { "header", textKey = "TXT_DIAMONDS_SHORT" }, PerUnitOffers {} } } }
