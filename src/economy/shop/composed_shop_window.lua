-- The configuration defines the order of the sections in allContentRT. Sections without a class are inactive, and
-- subscriptionManagement always comes last. In the chats, where the shop is a tab, closeButton is missing.
local function title(key) return Text { style = "section", textKey = key } end

-- A free reward. `waits` is the countdown that replaces the text of the button.
local function free(own)
    return Row { own[1], active = false, w = "fill", h = "fill", Tappable { own.button, flow = "row", grow = 1, h = "fill", min_h = 150, px = 28, py = 20,
        gap = 24, radius = 36, fill = "page_card", edge = "page_edge", edge_h = 10, press = true,
        Icon { "icon", src = own.icon, size = 76, dark = true },
        Column { grow = 1, Text { own.label, style = "strong", w = "fill" },
            Text { own.action, style = "small", color = "on_page2", w = "fill" },
            own.waits and Row { "waiting", active = false, gap = 12, Icon { src = "clock", size = 36, dark = true },
                Text { own.waits, style = "small", color = "on_page2", countdown = { units = "hms", twoDigits = "ms" } } } } } }
end

-- A pack of diamonds and tickets, controlled by ShopTopFrameNew: a ticket with the price on its stub.
local function frame(own)
    local wide = own.wide
    local high = wide and 400 or 234
    local function amount(name, icon)
        return Row { gap = 12, Icon { src = icon, size = icon == "ticket" and 64 or 54 }, Text { name, style = "section" } }
    end
    return Stack { own[1], template = own.template, active = own.active, w = wide and "fill" or 480,
        Tappable { "button", flow = "column", w = "fill", press = true,
            Stack { w = "fill", h = high, radius = 44, clip = true, Pic { "background", src = "interface/pack_limited", w = "fill", h = high },
                Row { w = "fill", p = 20, justify = "between", EndsIn { "endsIn", active = false }, Badge { "xTimesText", active = false } } },
            Box { flow = wide and "row" or "column", w = "fill", px = wide and 44 or 32, py = wide and 32 or 20, gap = 4,
                justify = wide and "between" or "start", radius = 44, fill = "lamp", edge = "lamp_edge", edge_h = 10,
                Joint { holes = wide and 22 or 11 },
                Row { gap = 28, amount("diamondsAmountLabel", "diamond"), amount("ticketsAmountLabel", "ticket") },
                Row { gap = 18, Struck { "oldPriceLabel", type = "body", color = "on_lamp" },
                    Text { "priceLabel", style = wide and "heading" or "section" } } } } }
end

-- Packs of one currency. Each card is controlled by ShopItem.
local function packs(name, key, more)
    return Column { name, active = false, w = "fill", gap = 40, title(key),
        Grid { "contentRT", columns = 3, gap = { 24, 48 }, w = "fill",
            PackCard { "item", template = true, picture = "diamonds_1", badge = { "tags", "tag" },
                Row { gap = 12, Struck { "x2Price" }, Text { "countLabel", style = "heading", size = 54, line = 62 },
                    Row { "discount", Text { "discountText", style = "small", weight = 700, size = 34, color = "teal" } } },
                Space(4), PriceTag { "priceLabel" } },
            more } }
end
-- Scrolls to the free diamonds.
local to_free_ones = Tappable { "adAllInButton", active = false, flow = "column", w = "fill", h = "fill", py = 28, radius = 36, fill = "page_card",
    edge = "page_edge", edge_h = 10, press = true, align = "center", justify = "center", gap = 12,
    Icon { src = "advertisement", size = 132, dark = true },
    Text { style = "strong", textKey = "TXT_OR_WATCH_AD", w = 200, text_align = "center" } }

-- Packs for members only.
local members_pack = Row { "item", template = true, w = "fill", radius = 44, fill = "member", edge = "member_edge", edge_h = 10,
    px = 36, py = 18, gap = 28, Pic { "icon", src = "interface/diamonds_5", w = 200, h = 190, fit = "contain" },
    Column { grow = 1, Row { gap = 14, Text { "countLabel", style = "heading" },
            Row { "discount", Text { "discountText", style = "strong", color = "lamp" } } },
        Text { textKey = "TXT_DIAMONDS", color = "on_page2", dy = -4 } },
    Tappable { "buyButton", w = 276, press = true, PriceTag { "priceLabel" } },
    Stack { "tags", abs = true, anchor = "top right", dx = -36, dy = -28, Badge { "tag" } } }

return Window { fill = "page",
    Scroll { "scrollRect", reportsScroll = "Shop", w = "fill", h = "fill", pt = 184, pb = 80, Column { "allContentRT", w = "fill", px = 48, gap = 44,
        Column { "storeMissing", active = false, w = "fill", gap = 28, radius = 44, fill = "page_card", edge = "page_edge", edge_h = 10, p = 44,
            Text { style = "text", textKey = "TXT_STORE_MISSING", w = "fill" },
            Button { "retryButton", textKey = "TXT_TRY_AGAIN" } },
        MemberCard { "premiumSubscription", active = false, picture = "interface/librarian_smile", view = "136 -14 440 374",
            Text { style = "section", textKey = "TXT_QUENVEL_CLUB" }, Text { "youWillReceiveLabel", w = 500 },
            Text { "rewardPerMonth", style = "small", color = "on_page2" }, Space(84), Button { "button", style = "lamp" },
            Terms { price = "", dark = true } },
        Column { "freediamondsSection", active = false, w = "fill", gap = 20, title "TXT_EVERY_DAY",
            Grid { columns = 2, w = "fill", gap = 24,
                free { "adDiamondsPanel", button = "buyButton", icon = "advertisement", label = "countLabel", action = "priceLabel" },
                free { "adTicketsPanel", button = "buyButton", icon = "ticket", label = "countLabel", action = "priceLabel" },
                free { "premiumAccessPanel", button = "mainButton", icon = "crown", label = "middleDescription",
                    action = "labelOnGreenButtonRight", waits = "timer" },
                free { "offerwallPanel", button = "offerwallButton", icon = "chat", label = "title", action = "note" } } },
        OfferBanner { adsAllIn = "shop", picture = "ui/television", view = "0 120 984 300" },
        frame { "hotOffer", wide = true, active = false },
        packs("diamondsSection", "TXT_DIAMONDS", to_free_ones), packs("ticketsSection", "TXT_TICKETS"),
        Column { "oneTimeOffers", active = false, w = "fill", gap = 20, title "TXT_JUST_ONCE",
            Scroll { flow = "row", gap = 24, w = 1032, pr = 48, frame { "packOffer", template = true } } },
        Row { "unlimReader", active = false, w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, p = 36, gap = 36,
            Icon { src = "endless", size = 208 },
            Column { grow = 1, gap = 4, Text { style = "section", textKey = "TXT_READ_WITHOUT_END" },
                Text { textKey = "TXT_READ_WITHOUT_END_INFO", w = "fill" }, Space(8),
                Tappable { "buyButton", w = "fill", press = true, PriceTag { "priceLabel" } } } },
        Column { "premiumSection", active = false, w = "fill", gap = 20, title "TXT_FOR_MEMBERS",
            Column { "contentRT", w = "fill", gap = 24, members_pack } },
        Column { "subscriptionManagement", w = "fill",
            Button { style = "page", textKey = "TXT_MANAGE_MEMBERSHIP", managesMembership = "shop" } } } },
    HeadGround(172),
    Row { w = "fill", px = 48, pt = 40, PageHead { textKey = "TXT_SHOP", diamonds = "", tickets = "" } } }
