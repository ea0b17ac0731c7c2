-- A line stands only where the tier has it.
local function good(name, icon, text)
    return Row { w = "fill", gap = 18, align = "start", active = text ~= nil, Icon { src = icon, size = 50 },
        Text { name, style = "small", line = 44, text = text, grow = 1 } }
end
local function price(name, text)
    return Row { gap = 12, Text { name, style = "heading", text = text }, Text { style = "small", text = "a week", dy = 6 } }
end
-- A tier. Equal texts of both are equally large.
local function tier(name, view, title, choices, diamonds, customization, own)
    return Tab { name, grow = 1, h = "fill", flow = "column", radius = 44, px = 28, pt = 26, pb = 24, gap = 16,
        border_w = 8, edge_h = 8, group = "tiers", is_on = own.on,
        on = { fill = "paper", border = "deep", edge = "none" }, off = { fill = "inlay", border = "none", edge = "edge" },
        Row { w = "fill", justify = "between", Text { style = "section", text = title }, Radio { is_on = own.on } },
        Column { view, w = "fill", gap = 14,
            Text { "choices", style = "strong", text = choices, w = "fill", textGroup = "choices" },
            Text { "diamonds", style = "small", line = 44, text = diamonds, w = "fill", color = "text2" },
            good("unlimited", "ticket", "No tickets needed"), good("content", "books"),
            good("customization", "dress", customization) },
        Box { grow = 1 }, Divider(), own.price }
end
return Window { fill = "page", Pic { src = "interface/loading_3", view = "80 0 920 736", w = 1080, h = 864 },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 26,
        Column { w = "fill", gap = 2, Text { style = "caps", text = "SEASON TICKET", color = "text2" },
            Heading { text = "Where would you like to sit?" } },
        Row { "boxSelectors", w = "fill", gap = 24,
            tier("cheap", "leftBenefitsView", "Stalls", "2 free answers a day", "worth about 1,000 diamonds a month",
                "Also good for looks", { price = price("leftPriceLabel", "$6.99") }),
            tier("lux", "rightBenefitsView", "Royal box", "4 free answers a day", "worth about 2,000 diamonds a month",
                "All looks free", { on = true, price = Stack { w = "fill",
                    Row { "normalContainer", price("rightPriceLabel", "$9.99") },
                    Row { "discountContainer", active = false, w = "fill", gap = 16, price("newPriceLabel", "$7.99"),
                        Struck { "oldPriceLabel", text = "$9.99" },
                        Badge { "discountLabel", text = "-20%", abs = true, anchor = "top right", dy = -50 } } } }) },
        Button { "buyButton", text = "Take the box for $9.99 a week" },
        Terms { renewal = "Renews weekly. End it at any time in Settings." } },
    -- After the small tier: a better deal. The cross leads back to the tiers and buys nothing.
    Tappable { "vip2UpsellPanel", active = false, w = "fill", h = "fill", fill = "veil .4", blur = 9,
        Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "back", icon = "close" } },
        Card { anchor = "bottom", dy = -64, Heading { text = "One row further forward?" },
            Text { style = "text", text = "3 free answers a day in place of 2.", w = "fill" },
            price("crossSalePriceLabel", "$7.99"),
            Button { "buy", text = "Yes, for $7.99 a week" },
            Button { "close", style = "quiet", text = "No, the stalls for $6.99 a week" },
            Text { text = "Renews weekly. End it at any time in Settings.", w = "fill", text_align = "center", color = "text2" } } } }
