local function good(name, icon, key)
    return Row { name, w = "fill", gap = 18, align = "start", Icon { src = icon, size = 50 },
        Text { style = "small", line = 44, textKey = key, grow = 1 } }
end
local function price(name) return Text { name, style = "strong", w = "fill" } end
-- A tier.
local function tier(name, view, title, cost, is_on)
    return Tab { name, grow = 1, h = "fill", flow = "column", radius = 44, px = 28, pt = 26, pb = 24, gap = 16,
        border_w = 8, edge_h = 8, group = "tiers", is_on = is_on,
        on = { fill = "paper", border = "deep", edge = "none" }, off = { fill = "inlay", border = "none", edge = "edge" },
        Text { style = "section", textKey = title, w = "fill" },
        Column { view, w = "fill", gap = 14,
            Text { "choices", style = "strong", w = "fill" },
            Text { "diamonds", style = "small", line = 44, w = "fill", color = "text2" },
            good("unlimited", "ticket", "TXT_UNLIMITED_TICKETS_TWO"), good("content", "books", "TXT_FULL_CONTENT_UNLOCKED"),
            good("customization", "dress") },
        Box { grow = 1 }, Divider(), cost }
end
return Window { fill = "page", Pic { src = "interface/loading_3", view = "80 0 920 1920", w = "fill", h = "fill", fy = 0 },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 26,
        Column { w = "fill", gap = 2, Text { style = "caps", textKey = "TXT_SEASON_TICKET_CAPS", color = "text2" },
            Heading { textKey = "TXT_WHERE_TO_SIT" } },
        Row { "boxSelectors", w = "fill", gap = 24,
            tier("cheap", "leftBenefitsView", "TXT_VIP_STALLS", price("leftPriceLabel")),
            tier("lux", "rightBenefitsView", "TXT_VIP_BOX", Stack { w = "fill",
                Row { "normalContainer", w = "fill", price("rightPriceLabel") },
                Column { "discountContainer", active = false, w = "fill", gap = 4, price("newPriceLabel"),
                    Row { gap = 16, Struck { "oldPriceLabel" }, Badge { "discountLabel" } } } }, true) },
        Button { "buyButton" }, Terms {} },
    -- A better deal, shown after a tap on the cheap tier. The cross leads back without a purchase.
    Tappable { "vip2UpsellPanel", active = false, w = "fill", h = "fill", fill = "veil .4", blur = 9,
        Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "back", icon = "close" } },
        Card { anchor = "bottom", dy = -64, Heading { textKey = "TXT_ONE_ROW_FORWARD" },
            Text { "betterDealText", style = "text", w = "fill" },
            Text { "crossSalePriceLabel", style = "section", w = "fill" },
            Button { "buy" }, Button { "close", style = "quiet" },
            Text { legalFooter = true, w = "fill", text_align = "center", color = "text2" } } } }
