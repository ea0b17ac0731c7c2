-- One line with the amount that was bought and the doubled amount.
local block = Row { "oneCurrencyBlock", template = true, w = "fill", gap = 24, px = 36, py = 26, radius = 36, fill = "inlay",
    Icon { size = 76 },
    Struck { "oldCountText", type = "section" }, Text { "newCountText", style = "heading" }, Text { "currencyText", style = "text" } }

return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64, gap = 30, Heading { textKey = "TXT_UPSELL_TWICE" },
        Text { style = "text", textKey = "TXT_UPSELL_TWICE_INFO", w = "fill" },
        Column { w = "fill", gap = 20, block },
        Button { "buyButton", gap = 0, text = "", Glint {}, Row { gap = 20,
            Struck { "oldPriceText", type = "label", color = "on_red", active = false }, Text { "priceText", style = "label" } } },
        Button { "askAndCloseButton", style = "quiet", textKey = "TXT_NO_THANKS" } } }
