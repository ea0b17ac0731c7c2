-- Boxes that are memberships show periodLabel, and renewal below them.
local function box(name, picture, more, amount, were, price, own)
    own = own or {}
    return PackCard { name, button = "button", picture = picture, size = 196, badge = { "percentExtra", "percentExtraLabel", more },
        own.particle and Pic { "particle", src = "effects/spark", tint = "#ffc978", abs = true, anchor = "top right", dx = -90, dy = 70,
            w = 80, h = 80, loop = { kind = "scale", from = .2, to = 1, seconds = .7, swing = true } },
        Row { gap = 16, Struck { "diamondsAmountWereLabel", text = were },
            Text { "diamondsAmountLabel", style = "heading", size = 58, line = 66, text = amount } },
        Space(6), PriceTag { "priceLabel", text = price, note = { "periodLabel", "a week", false }, best = own.best } }
end
return Window { fill = "page", Pic { "bgImage", src = "interface/four_boxes", w = 1080, h = 1920 },
    Row { w = "fill", px = 48, pt = 40, justify = "between", EndsIn { text = "13d 4h" }, Round { "closeButton", icon = "close" } },
    Column { w = "fill", px = 48, pb = 64, gap = 24, anchor = "bottom", Grid { "offersHolder", columns = 2, w = "fill", gap = { 24, 52 },
        box("box1", "diamonds_1", "+40%", "70", "50", "$1.99"), box("box2", "diamonds_2", "+35%", "190", "140", "$4.99"),
        box("box3", "diamonds_3", "+37%", "440", "320", "$9.99"),
        box("box4", "diamonds_4", "+40%", "980", "700", "$19.99", { particle = true, best = true }) },
        Text { "renewal", active = false, text = "Renews weekly. End it at any time in Settings.", w = "fill", text_align = "center" } } }
