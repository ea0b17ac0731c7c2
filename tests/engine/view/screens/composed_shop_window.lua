-- The blocks of allContentRT stand in the order that the configuration names; subscriptionManagement is always the last.
-- In the chats, where it is a tab, closeButton is missing.
local function title(text) return Text { style = "section", text = text } end
local function amount(name, icon, text)
    return Row { gap = 12, Icon { src = icon, size = icon == "ticket" and 64 or 54 }, Text { name, style = "section", text = text } }
end

-- What costs nothing but time. `waits`: the countdown that takes the place of what the button says.
local function free(own)
    return Stack { own[1], w = "fill", Tappable { own.button, flow = "row", w = "fill", min_h = 150, px = 28, py = 20, gap = 24, radius = 36,
        fill = "page_card", edge = "page_edge", edge_h = 10, press = true, Icon { src = own.icon, size = 76, dark = true },
        Column { grow = 1, Text { own.label, style = "strong", text = own.text, w = "fill" },
            Text { own.action[1], style = "small", text = own.action[2], color = "on_page2", w = "fill" },
            own.waits and Text { own.waits, style = "small", color = "on_page2", w = "fill", active = false } } } }
end

-- A pack of diamonds and tickets, run by ShopTopFrameNew: a ticket with the price on its stub. A limited one has a countdown
-- and says how much more it is.
local function frame(own)
    local wide, name = own.wide, own[1]
    local high = wide and 400 or 234
    return Stack { name, template = name and true, w = wide and "fill" or 480, Tappable { "button", flow = "column", w = "fill", press = true,
        Stack { w = "fill", h = high, radius = 44, clip = true, Pic { "background", src = "interface/" .. own.picture, w = "fill", h = high },
            Row { "limited", active = false, w = "fill", p = 20, justify = "between", EndsIn {}, Badge { "xTimesText" } } },
        Box { flow = wide and "row" or "column", w = "fill", px = wide and 44 or 32, py = wide and 32 or 20, gap = 4,
            justify = wide and "between" or "start", radius = 44, fill = "lamp", edge = "lamp_edge", edge_h = 10,
            Joint { holes = wide and 22 or 11 },
            Row { gap = 28, amount("diamondsAmountLabel", "diamond", own.diamonds), amount("ticketsAmountLabel", "ticket", own.tickets) },
            Row { gap = 18, Struck { "oldPriceLabel", type = "body", color = "on_lamp", text = own.old, active = own.old ~= nil },
                Text { "priceLabel", style = wide and "heading" or "section", text = own.price } } } } }
end

-- A pack of one currency, run by ShopItem. Its tag says first purchase, popular or best value.
local function pack(own)
    return PackCard { own[1], template = own[1] and true, picture = own.picture, badge = { "tags", "tag", own.tag },
        Row { gap = 12, Struck { "x2Price", active = false }, Text { "countLabel", style = "heading", size = 54, line = 62, text = own.count },
            Row { "discount", active = own.more ~= nil,
                Text { "discountText", style = "small", weight = 700, size = 34, text = own.more, color = "teal" } } },
        Space(4), PriceTag { "priceLabel", text = own.price, best = own.tag ~= nil and own.picture == "diamonds_5" } }
end
local function packs(name, text, samples)
    return Column { name, w = "fill", gap = 40, title(text),
        Grid(with({ "contentRT", columns = 3, gap = { 24, 48 }, w = "fill", pack { "item" } }, samples)) }
end
-- Leads up to the free ones. It fills the last row of packs, and is missing where that is full.
local to_free_ones = Tappable { "adAllInButton", flow = "column", w = "fill", h = "fill", radius = 36, fill = "page_card", edge = "page_edge",
    edge_h = 10, press = true, align = "center", justify = "center", gap = 12,
    Icon { src = "advertisement", size = 132, dark = true }, Text { style = "strong", text = "Or watch an ad", w = 200, text_align = "center" } }

-- The same for members only.
local function members_pack(own)
    return Row { own[1], template = own[1] and true, w = "fill", radius = 44, fill = "member", edge = "member_edge", edge_h = 10, px = 36, py = 18, gap = 28,
        Pic { "icon", src = "interface/diamonds_5", w = 200, h = 190, fit = "contain" },
        Column { grow = 1, Row { gap = 14, Text { "countLabel", style = "heading", text = own.count },
                Row { "discount", active = false, Text { "discountText", style = "strong", color = "lamp" } } },
            Text { text = "diamonds", color = "on_page2", dy = -4 } },
        Tappable { "buyButton", w = 276, press = true, PriceTag { "priceLabel", text = own.price } },
        Stack { "tags", active = false, abs = true, anchor = "top right", dx = -36, dy = -28, Badge { "tag" } } }
end

-- Samples.
local hot_offer = frame { wide = true, picture = "pack_limited", diamonds = "140", tickets = "10", price = "$5.99", old = "$6.98" }
local offers = { frame { picture = "pack_lovely", diamonds = "700", tickets = "105", price = "$19.99", old = "$29.98" },
    frame { picture = "pack_spicy", diamonds = "2,000", tickets = "10", price = "$39.99", old = "$51.98" } }
local diamonds = { pack { picture = "diamonds_1", count = "50", price = "$1.99" },
    pack { picture = "diamonds_2", count = "140", more = "+10%", price = "$4.99" },
    pack { picture = "diamonds_3", count = "320", more = "+25%", price = "$9.99" },
    pack { picture = "diamonds_4", count = "700", more = "+35%", price = "$19.99" },
    pack { picture = "diamonds_5", count = "2,000", more = "+55%", price = "$49.99", tag = "BEST VALUE" }, to_free_ones }
local tickets = { pack { picture = "tickets_1", count = "10", price = "$1.99" },
    pack { picture = "tickets_2", count = "105", more = "+100%", price = "$9.99" },
    pack { picture = "tickets_3", count = "260", more = "+150%", price = "$19.99" } }

return Window { fill = "page",
    Scroll { "scrollRect", w = "fill", h = "fill", pt = 184, pb = 232, Column { "allContentRT", w = "fill", px = 48, gap = 44,
        MemberCard { "premiumSubscription", picture = "interface/librarian_smile", view = "110 10 400 340",
            Text { style = "section", text = "Quenvel Club" },
            Text { "youWillReceiveLabel", text = "10 diamonds every day, no ads between the chapters", w = 500 },
            Text { "rewardPerMonth", style = "small", text = "300 diamonds a month", color = "on_page2" }, Space(14),
            Button { "button", style = "lamp", text = "Join for $6.99 a month" },
            Text { "buttonText", text = "Renews monthly. End it at any time in Settings.", w = "fill", text_align = "center", line = 50 } },
        Column { "freediamondsSection", w = "fill", gap = 20, title "Something every day", Grid { columns = 2, w = "fill", gap = 24,
            free { "adDiamondsPanel", button = "buyButton", icon = "advertisement", label = "countLabel", text = "3 diamonds",
                action = { "priceLabel", "Watch an ad" } },
            free { "adTicketsPanel", button = "button", icon = "ticket", text = "1 ticket", action = { "timerLabel", "in 4:12:09" } },
            free { "premiumAccessPanel", button = "mainButton", icon = "crown", label = "middleDescription", text = "10 diamonds",
                action = { "labelOnGreenButtonRight", "For members" }, waits = "timer" },
            free { "offerwallPanel", button = "button", icon = "chat", text = "10 diamonds", action = { "note", "Answer a question" } } } },
        Column { "hotOfferContentRT", w = "fill", frame { "hotOffer", wide = true, picture = "pack_limited" }, hot_offer },
        packs("diamondsSection", "Diamonds", diamonds), packs("ticketsSection", "Tickets", tickets),
        Column { "oneTimeOffers", w = "fill", gap = 20, title "Just once each",
            Scroll { "contentHolder", flow = "row", gap = 24, w = 1032, pr = 48,
                frame { "packOffer", picture = "pack_lovely" }, table.unpack(offers) } },
        Row { "unlimReader", w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, p = 36, gap = 36,
            Icon { src = "endless", size = 208 },
            Column { grow = 1, gap = 4, Text { style = "section", text = "Read without end" },
                Text { text = "No more tickets. Paid just once.", w = "fill" }, Space(8),
                Tappable { "buyButton", w = "fill", press = true, PriceTag { "priceText", text = "$39.99" } } } },
        Column { "premiumSection", w = "fill", gap = 20, title "For members of the Club",
            Column { "contentRT", w = "fill", gap = 24, members_pack { "item" }, members_pack { count = "4,500", price = "$99.99" } } },
        PageList { { "subscriptionManagement", icon = "settings", text = "Change or end a membership" } } } },
    Stack { w = "fill", h = 172, clip = true, fill = "page", Skyline() },
    Row { w = "fill", px = 48, pt = 40, PageHead { text = "Shop", diamonds = "340", tickets = "3" } } }
