local function box(name, picture, own)
    own = own or {}
    return PackCard { name, button = "button", picture = picture, size = 196, badge = { "percentExtra", "percentExtraLabel", "" },
        own.particle and Pic { "particle", src = "effects/spark", tint = "#ffc978", abs = true, anchor = "top right", dx = -90, dy = 70,
            w = 80, h = 80, loop = { kind = "scale", from = .2, to = 1, seconds = .7, swing = true } },
        Row { gap = 16, Struck { "diamondsAmountWereLabel" }, Text { "diamondsAmountLabel", style = "heading", size = 58, line = 66 } },
        Text { "once", active = false, style = "small", textKey = "TXT_ONCE", line = 40, color = "text2" },
        Space(6), PriceTag { "priceLabel", best = own.best } }
end
return Window { fill = "page", Pic { "bgImage", src = "interface/four_boxes", w = "fill", h = "fill" },
    Row { w = "fill", px = 48, pt = 40, justify = "between", EndsIn {}, Round { "closeButton", icon = "close" } },
    Column { w = "fill", px = 48, pb = 64, gap = 24, anchor = "bottom", Grid { "offersHolder", columns = 2, w = "fill", gap = { 24, 52 },
        box("box1", "diamonds_1"), box("box2", "diamonds_2"), box("box3", "diamonds_3"),
        box("box4", "diamonds_4", { particle = true, best = true }) },
        Terms { "terms", active = false, dark = true } } }
