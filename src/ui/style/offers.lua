-- Offers and their prices.

-- A line that names one benefit: Benefit { icon = "diamond", text = "10 diamonds every day" }. `label` is the name of
-- the text element.
function Benefit(own)
    return Row(with({ w = "fill", gap = 28, Icon { src = take(own, "icon"), size = 68 },
        Text { take(own, "label"), style = "text", line = 54, grow = 1,
            text = take(own, "text"), textKey = take(own, "textKey") } }, own))
end

-- What the player has just bought, above the offer that follows.
function Confirmed(own)
    return Row { gap = 18, Icon { src = "check", size = 52 }, Text { style = "strong", textKey = own.textKey } }
end

-- The benefits of premium access, the same everywhere. Element: heartsPerMonthText.
function ClubBenefits(own)
    return Column(with({ w = "fill", gap = 24, Benefit { icon = "diamond", label = "heartsPerMonthText" },
        Benefit { icon = "no_ads", textKey = "TXT_CLUB_NO_ADS" }, Benefit { icon = "back", textKey = "TXT_CLUB_GO_BACK" } }, own))
end

-- Pages that advance automatically, each with a picture and a benefit of premium access. Controlled by the class
-- OffersRoller. `below` is the height to leave free at the bottom.
function ClubPages(own)
    local below = take(own, "below", 560)
    local function page(picture, top, title, text, name)
        return Column { w = "fill", h = "fill",
            Stack { w = "fill", grow = 1,
                Pic { src = "interface/" .. picture, view = "0 " .. top .. " 1080 " .. 1920 - top, w = "fill", h = "fill", fy = 0 },
                Box { w = "fill", h = 380, anchor = "bottom", dy = 10, fill = "page 0", fill2 = "page" } },
            Column { w = "fill", h = 270, px = 48, align = "center", gap = 4, dy = -14,
                Text { style = "heading", textKey = title, w = "fill", text_align = "center" },
                Text { name, textKey = text, w = "fill", text_align = "center" } } }
    end
    return Stack(with({ "pages", safeArea = "bottom", w = "fill", h = "fill", pb = below,
        Scroll { "roller", flow = "row", pages = true, easyTurns = true, w = "fill", h = "fill",
            page("loading_2", 372, "TXT_TRAIN_WAITS", "TXT_CLUB_GO_BACK"), page("loading_1", 400, "TXT_EVENING_UNDISTURBED", "TXT_CLUB_NO_ADS"),
            page("loading_3", 420, "TXT_SOMETHING_EVERY_DAY", nil, "heartsPerMonthText") },
        Row { "points", anchor = "bottom", dy = -98, gap = 16, PageDot { "visualPoint", template = true } } }, own))
end

-- The sign of a free trial beside an offer's heading. Element: freeTrialIncludedBadge.
function TrialBadge()
    return Badge { "freeTrialIncludedBadge", active = false, textKey = "TXT_FREE_AT_FIRST", abs = true, anchor = "top right",
        dx = -48, dy = 62 }
end

-- The switch between an offer with a free trial and one without. Elements: freeTrialLabel, switcher.
function TrialSwitch(own)
    return Row(with({ w = "fill", px = 36, py = 26, gap = 28, radius = 36, fill = "inlay",
        Text { "freeTrialLabel", style = "row", grow = 1 }, Toggle { "switcher", is_on = true } }, own))
end

-- A former price or amount, struck through.
function Struck(own)
    return Text(with({ style = take(own, "type", "small"), color = "text2",
        Box { abs = true, anchor = "center", w = "fill", h = 3, turn = -5, fill = own.color or "mark" } }, own))
end

-- The price at the bottom of a pack: petrol, or red for the recommended pack of a screen (`best`). A membership adds
-- its period: PriceTag { "priceText", text = "$7.99", note = { "periodText", "a week" }, best = true }
function PriceTag(own)
    local best, note = take(own, "best"), take(own, "note")
    local advised, usual = { fill = "red", color = "on_red" }, { fill = "deep", color = "on_deep" }
    return Column(with(with({ w = "fill", min_h = 92, py = 18, radius = 26, justify = "center", align = "center",
        advised = advised, usual = usual }, best and advised or usual),
        with({ Text { take(own, 1), style = "strong", text = take(own, "text"), text_align = "center" },
            note and Text { note[1], style = "small", text = note[2], line = 42, active = note[3] } }, own)))
end

-- A pack that is tapped as a whole: PackCard { "leftSmallBox", picture = "diamonds_2", badge = { "more", "moreLabel",
-- "+17%" }, …, PriceTag { … } }. Elements: buyButton and, in it, icon; `button` and `icon` give them other names. A
-- badge without text is hidden. Packs beside each other have the same height, with the price at the bottom.
function PackCard(own)
    local picture, size, badge = take(own, "picture"), take(own, "size", 192), take(own, "badge")
    local fill = take(own, "fill", "paper")
    local card = { take(own, "button", "buyButton"), flow = "column", w = "fill", grow = 1, radius = 36,
        fill = fill, smaller = { fill = "inlay" }, larger = { fill = fill }, edge = "edge", edge_h = 10, color = "text",
        align = "center", justify = "between", px = 18, pt = 20, pb = 18, gap = 2, press = true,
        Pic { take(own, "icon", "icon"), src = picture and "interface/" .. picture, w = size * 1.2, h = size, fit = "contain" } }
    local place = { w = "fill", h = "fill" }
    for key, value in pairs(own) do
        if type(key) == "string" or type(value) == "string" then place[key] = value end
    end
    for i = 1, 12 do if type(own[i]) == "table" then card[#card + 1] = own[i] end end
    return Column(with(place, { Tappable(card), badge and Stack { badge[1], abs = true, anchor = "top", dy = -28,
        active = badge[3] ~= nil, Badge { badge[2], text = badge[3] } } }))
end

-- Packs of diamonds that are labelled with the number of answers they pay for. The price of a single answer is below
-- the price of the pack. Controlled by the class PerUnitOffers.
function PerUnitOffers(own)
    local function offer(name, best)
        return PackCard { name, grow = 1, picture = "chest_middle", icon = "chests", size = 206, fill = "inlay",
            badge = { "more", "moreText", "" },
            Row { gap = 12, Struck { "oldCount", type = "body", active = false },
                Text { "premiumChoicesCountText", style = "heading" } },
            Text { "premiumChoicesText", line = 44 },
            Row { gap = 8, Icon { src = "diamond", size = 40 }, Text { "diamondsText", style = "strong" } }, Space(6),
            PriceTag { "fullPrice", note = { "priceText" }, best = best } }
    end
    return Row(with({ "offers", w = "fill", gap = 20, offer "offer1", offer "offer2", offer("offer3", true) }, own))
end

-- A picture above a ticket that leads to an offer. Elements: banner, endsIn with its timer, title, prices with
-- diamondsAmountWereLabel and priceLabel.
function OfferBanner(own)
    local picture, view = take(own, "picture"), take(own, "view")
    return Column(with({ w = "fill", Tappable { "banner", active = false, flow = "column", w = "fill", press = true,
        Stack { w = "fill", h = 300, radius = 44, clip = true, Pic { src = picture, view = view, w = "fill", h = 300 },
            EndsIn { "endsIn", dx = 20, dy = 20 } },
        Row { w = "fill", px = 44, py = 28, gap = 24, radius = 44, fill = "lamp", edge = "lamp_edge", edge_h = 10, Joint {},
            Text { "title", style = "section", grow = 1 },
            Row { "prices", gap = 14, Icon { src = "diamond", size = 54 },
                Struck { "diamondsAmountWereLabel", type = "body", color = "on_lamp" }, Text { "priceLabel", style = "heading" } } } } }, own))
end

-- The time until an offer ends. Element: timer.
function EndsIn(own)
    return Row(with({ gap = 14, h = 104, px = 30, radius = 34, fill = "page_card", edge = "page_edge",
        Icon { src = "clock", size = 48, dark = true }, Text { style = "small", text = "ends in", textKey = "TXT_ENDS_IN" },
        Text { "timer", style = "strong", text = take(own, "text"), countdown = { adaptive = true } } }, own))
end

-- The time for which an offer is guaranteed. Elements: timerHolder, timer.
function HeldFor(own)
    return Row(with({ "timerHolder", gap = 14, h = 104, px = 30, radius = 34, fill = "page_card", edge = "page_edge",
        Icon { src = "clock", size = 48, dark = true }, Text { style = "small", textKey = "TXT_HELD_FOR_YOU" },
        Text { "timer", style = "strong", countdown = { units = "ms", twoDigits = "s" } } }, own))
end

-- The price of a membership and how it renews and ends. It belongs beside the purchase button, in the normal text size.
-- Elements: priceLabel, renewal and the links to the legal documents. dark = true: for the dark page.
function Terms(own)
    local price, ink = take(own, "price"), take(own, "dark") and "on_page2" or "text2"
    local function link(page, text, key)
        return Tappable { page .. "Button", legal = page, quiet = true, h = 60,
            Text { style = "small", text = text .. " ›", textKey = key, color = ink, anchor = "center" } }
    end
    return Column(with({ w = "fill", gap = 4, align = "center",
        price and Text { "priceLabel", style = "strong", text = price, w = "fill", text_align = "center" },
        Text { "renewal", legalFooter = true, text = take(own, "renewal"), w = "fill", text_align = "center", line = 54, color = ink },
        Row { gap = 44, link("subscription", "Membership", "TXT_LINK_MEMBERSHIP"), link("terms", "Terms", "TXT_LINK_TERMS"),
            link("privacy", "Privacy", "TXT_LINK_PRIVACY") } }, own))
end

-- A membership with a picture of the character who sells it:
-- MemberCard { "main", picture = "…", view = "…", high = 340, … }
function MemberCard(own)
    local picture = Pic { src = take(own, "picture"), view = take(own, "view"), w = take(own, "wide", 400),
        h = take(own, "high", 340), anchor = "top right" }
    local card = { w = "fill", radius = 44, fill = "member", edge = "member_edge", edge_h = 10, clip = true }
    local content = { w = "fill", p = 44, gap = 10 }
    for key, value in pairs(own) do
        if math.type(key) == "integer" and type(value) == "table" then content[key] = value else card[key] = value end
    end
    return Stack(with(card, { picture, Column(content) }))
end

-- A button that plays an ad, controlled by the class AdButton. It shows videoContainer if one is available,
-- timerContainer with timerText while the player has to wait, or unavailableText. `timer` and `missing` are other names
-- for timerText and unavailableText.
function AdButton(own)
    local text, key = take(own, "text"), take(own, "textKey")
    return Button(with({ gap = 0, text = "",
        Row { "videoContainer", gap = 20, Icon { src = "play", dark = true }, Text { style = "label", text = text, textKey = key } },
        Row { "timerContainer", active = false, gap = 16, Icon { src = "clock", size = 52 },
            Text { take(own, "timer", "timerText"), style = "label" } },
        Text { take(own, "missing", "unavailableText"), style = "label", active = false, text = "No ad just now", textKey = "TXT_NO_AD" } }, own))
end

-- A card with a crown, for messages to VIP members.
function CrownCard(own)
    return Window { dim = .55, blur = 9,
        Card(with({ anchor = "bottom", dy = -64, align = "center", pt = 150, gap = 36,
            Stack { abs = true, anchor = "top", dy = -150, w = 272, h = 272, radius = 136, fill = "deep", edge = "deep_edge",
                edge_h = 10, border = "paper", border_w = 12, Icon { src = "crown", size = 170, anchor = "center" } } }, own)) }
end

-- Shows a reward in the light of a lamp. `given` is the element in the light, with its text below. The children are
-- placed at the bottom edge, and `foot` is their height. Element: lamp.
function Lamplight(own)
    local given, foot = take(own, "given"), take(own, "foot", 408)
    return Window(with({ dim = .92, blur = 9, Stack { safeArea = "bottom", w = "fill", h = "fill", pb = foot,
        Pic { "lamp", src = "ui/lamplight", ratio = 1360 / 1080, h = "90%", anchor = "top" }, given } }, own))
end

-- A book that is free for some hours, with the pass on its cover. The children are placed below its name.
-- Elements: closeButton (`close` gives it another name), bookCover, particles, timer, bookName.
function PassOffer(own)
    local close = take(own, "close", "closeButton")
    local function spark(x, y, size, seconds)
        return Pic { src = "effects/spark", abs = true, dx = x, dy = y, w = size, h = size,
            loop = { kind = "scale", from = 1, to = .2, seconds = seconds, swing = true } }
    end
    return Lamplight { foot = 460,
        Showcase(Stack { w = 620, h = 920, anchor = "center",
            Stack { turn = -2.5, p = 18, radius = 36, fill = "paper", edge = "edge", edge_h = 14, shadow = paper_shadow,
                Pic { "bookCover", w = 584, ratio = 4 / 3 } },
            Stack { "particles", w = "fill", h = "fill", blocks = false,
                spark(-70, 90, 84, .7), spark(590, 300, 110, .9), spark(-40, 560, 60, .6) },
            Row { abs = true, anchor = "bottom", h = 132, px = 44, gap = 20, radius = 36, turn = 2,
                fill = "lamp", edge = "lamp_edge", edge_h = 10, shadow = answer_shadow,
                Icon { src = "clock", size = 60, plain = true }, Text { "timer", style = "heading",
                    countdown = { units = "hms", hoursWithDays = true, twoDigits = "hms" } } } },
            Column(with({ w = "fill", px = 48, pt = 40, pb = 64, gap = 22,
                Text { "bookName", style = "heading", w = "fill", text_align = "center" } }, own))),
        Row { "closeButtonCanvasGroup", w = "fill", px = 48, pt = 40, justify = "end",
            Round { close, icon = "close" } } }
end
