-- Six offers. Each shows its contents, its price and its period.
local function amount(name, icon, is_small)
    local size = icon == "ticket" and 60 or 52
    return Row { gap = is_small and 6 or 12, Icon { src = icon, size = is_small and size * .75 or size },
        Text { name, style = is_small and "strong" or "section" } }
end
-- The initial rewards and the recurring ones.
local function contents(width)
    return Column { w = width, gap = 2, Row { gap = 14, amount("diamondsAmountLabel", "diamond"), amount("ticketsAmountLabel", "ticket"),
            Text { textKey = "TXT_AT_THE_START" } },
        Text { "interval", active = false, w = "fill", line = 50 } }
end
local function price() return Text { "priceLabel", style = "small", weight = 700, w = "fill", text_align = "center" } end
local function tag() return Column { w = "fill", min_h = 92, px = 12, py = 14, radius = 26, justify = "center", fill = "deep", price() } end
-- How much more this offer gives, on the corner of its button.
local function more() return Stack { "more", active = false, abs = true, anchor = "top right", dx = 12, dy = -38, Badge { "moreLabel" } } end
local function popular(own) return Badge(with({ "popular", active = false, textKey = "TXT_SHOP_POPULAR" }, own)) end
local function small(name, what, picture)
    return PackCard { name, grow = 1, picture = picture, size = 112, badge = { "more", "moreLabel" },
        Text { style = "small", textKey = what, weight = 700, w = "fill", text_align = "center", line = 40 },
        Row { gap = 12, amount("diamondsAmountLabel", "diamond", true), amount("ticketsAmountLabel", "ticket", true) },
        Text { style = "small", textKey = "TXT_AT_THE_START", line = 40, color = "text2" }, Space(4), with(tag(), { min_h = 116 }),
        popular { abs = true, anchor = "bottom", dy = 14 } }
end
return Window { fill = "page", Skyline(),
    Scroll { w = "fill", h = "fill", pt = 168, pb = 32, Column { w = "fill", px = 48, gap = 20,
        MemberCard { "main", picture = conductor, view = "60 20 470 400", wide = 446, high = 380,
            Row { gap = 20, Text { style = "section", textKey = "TXT_SEASON_TICKET" }, popular {} },
            Text { textKey = "TXT_SEASON_TICKET_INFO", w = 490, line = 52 }, contents(500), Space(6),
            Button { "buyButton", gap = 24, Struck { "oldPriceLabel", type = "body", color = "on_red", active = false },
                Text { "priceLabel", style = "label", text_align = "center" }, more() } },
        Row { "lovelyPack", w = "fill", min_h = 312, radius = 44, fill = "paper", edge = "edge", edge_h = 10, clip = true, gap = 32, pr = 36,
            Pic { src = "interface/pack_lovely", view = "268 0 427 480", w = 304, h = "fill" },
            Column { grow = 1, py = 18, gap = 2, Text { style = "section", textKey = "TXT_QUENVEL_CLUB" },
                Text { textKey = "TXT_CLUB_IN_SHORT", w = "fill", line = 50 }, contents("fill"), Space(4),
                Tappable { "buyButton", w = "fill", press = true, tag(), more() } },
            popular { abs = true, anchor = "bottom left", dx = 16, dy = -26 } },
        Row { w = "fill", gap = 24, align = "start", small("leftSmallBox", "TXT_CLUB", "chest_small"), small("midSmallBox", "TXT_CLUB", "chest_middle"),
            small("rightSmallBox", "TXT_TICKET_FOR_THE_SEASON", "chest_large") },
        Row { "inAppOffer", w = "fill", h = 124, radius = 44, fill = "page_card", edge = "page_edge", edge_h = 10, px = 36, gap = 20,
            amount("diamondsAmountLabel", "diamond"), amount("ticketsAmountLabel", "ticket"), Box { grow = 1 },
            Text { textKey = "TXT_ONCE", color = "on_page2" },
            Tappable { "buyButton", w = 300, press = true, PriceTag { "priceLabel" } } },
        Terms { dark = true },
        Tappable { "restore", w = "fill", h = 60,
            Text { style = "small", textKey = "TXT_RESTORE_PURCHASES", color = "on_page2", anchor = "center" } } } },
    HeadGround(156),
    Row { w = "fill", h = 104, px = 48, dy = 40, gap = 32, Text { style = "heading", textKey = "TXT_TICKET_OFFICE", grow = 1 },
        Round { "closeButton", icon = "close" } } }
