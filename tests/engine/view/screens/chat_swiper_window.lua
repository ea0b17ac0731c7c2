-- The card on top follows the finger; the two sheets below it stand for the rest of the pile.
local function card(own)
    local rating = { "ratingToggles", gap = 6 }
    for i = 1, 5 do
        local on, off = { src = "interface/star_full" }, { src = "interface/star_empty" }
        rating[i + 1] = Pic(with({ tostring(i), w = 50, h = 50, on = on, off = off }, i <= (own.rating or 0) and on or off))
    end
    local function whole(own) return Box(with({ w = "fill", h = "fill", opacity = 0 }, own)) end
    return Column { own[1], template = own.template, w = 888, h = 1330, radius = 52, fill = "paper", edge = "edge", edge_h = 12,
        shadow = paper_shadow, clip = true,
        Stack { w = "fill", h = 920, Pic { "avatar", src = own.picture, fy = 0, w = "fill", h = "fill" },
            whole { "likeHighlight", fill = "lamp" }, whole { "dislikeHighlight", fill = "page" },
            Icon { "likeIcon", src = "heart_full", size = 300, anchor = "center", scale = 0 },
            Icon { "dislikeIcon", src = "close", dark = true, size = 280, anchor = "center", scale = 0 } },
        Column { w = "fill", px = 44, pt = 22, gap = 10,
            Row { w = "fill", gap = 20, Text { "nameText", style = "title", text = own.name, grow = 1 },
                Icon { "zodiacIcon", src = own.sign, size = 112 } },
            Row(rating), Text { "descriptionText", text = own.text, w = "fill", lines = 3, dy = 6 } } }
end
local function sheet(own) return Box(with({ anchor = "top", w = 866, h = 1330, radius = 52, edge = "edge", edge_h = 12 }, own)) end

return Window { fill = "page", Skyline(),
    sheet { dy = 196, fill = "line", turn = 3.2 }, sheet { dy = 188, fill = "inlay", turn = -2.2 },
    Stack { "cardHolder", anchor = "top", dy = 176, w = 888, h = 1330, card { "card", template = true },
        card { name = "Mia Park", picture = "mia/mia_card_organic", rating = 5, sign = "zodiac_gemini",
            text = "Writes other people’s love letters. Has never needed one of her own." } },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Text { style = "heading", text = "Who writes to you?" },
        Tappable { "diamondsBadge", Wallet { diamonds = "340" } } },
    Row { w = 888, anchor = "bottom", dy = -242, justify = "between",
        Row { "passCanvasGroup", gap = 16, Icon { "passTransform", src = "close", dark = true, size = 64 },
            Text { style = "strong", text = "Pass", color = "on_page2" } },
        Text { style = "small", text = "‹   swipe   ›", color = "on_page2" },
        Row { "likeCanvasGroup", gap = 16, Text { style = "strong", text = "Like", color = "on_page2" },
            Icon { "likeTransform", src = "heart_full", size = 68 } } },
    ChatsTabBar { on = 2 },
    Stack { "tutorial", w = "fill", h = "fill", fill = "veil .4", active = false,
        Card { anchor = "bottom", dy = -64, Heading { text = "To the right for a like" },
            Text { style = "text", w = "fill", text = "To the left for a pass. Whom you pass comes by again another time." },
            Button { "tutorialCloseButton", text = "I see", dy = 8, hotkey = "enter" } },
        Pic { "hand", src = "ui/hand", w = 232, h = 336, fit = "contain", anchor = "top", dy = 840,
            loop = { kind = "moveBy", side = "right", distance = 220, seconds = .8, swing = true } } } }
