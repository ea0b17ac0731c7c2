-- The card on top follows the finger; the two sheets below it stand for the rest of the pile.
local rating = { "ratingToggles", gap = 6 }
for i = 1, 5 do
    rating[i + 1] = Pic(with_states({ on = { src = "interface/star_full" }, off = { src = "interface/star_empty" } }, "off",
        { w = 50, h = 50 }))
end
-- The paper with the text covers the lower corners of the picture.
local function whole(own) return with({ w = "fill", h = 980, radius = 52 }, own) end
local card = Column { "card", template = true, w = 888, h = 1330, radius = 52, fill = "paper", edge = "edge", edge_h = 12,
    shadow = paper_shadow,
    Stack { w = "fill", h = 920, Pic(whole { "avatar", fy = 0 }), Box(whole { "likeHighlight", fill = "lamp", opacity = 0 }),
        Box(whole { "dislikeHighlight", fill = "page", opacity = 0 }),
        Icon { "likeIcon", src = "heart_full", size = 300, anchor = "center", scale = 0 },
        Icon { "dislikeIcon", src = "close", dark = true, size = 280, anchor = "center", scale = 0 } },
    Column { w = "fill", grow = 1, px = 44, pt = 22, gap = 10, radius = 52, fill = "paper",
        Row { w = "fill", gap = 20, Text { "nameText", style = "title", grow = 1, lines = 1 }, Icon { "zodiacIcon", size = 112 } },
        Row(rating), Text { "descriptionText", w = "fill", lines = 3, dy = 6 } } }

return Window { fill = "page", Skyline(), ChatsHead { textKey = "TXT_WHO_WRITES_TO_YOU" },
    PileOfCards(Stack { "cardHolder", anchor = "top", dy = 26, w = 888, h = 1330, card },
        Row { w = "fill", justify = "between",
            Row { "passCanvasGroup", gap = 16, Icon { "passTransform", src = "close", dark = true, size = 64 },
                Text { style = "strong", textKey = "TXT_PASS", color = "on_page2" } },
            Text { style = "small", textKey = "TXT_SWIPE", color = "on_page2" },
            Row { "likeCanvasGroup", gap = 16, Text { style = "strong", textKey = "TXT_LIKE", color = "on_page2" },
                Icon { "likeTransform", src = "heart_full", size = 68 } } }),
    ChatsTabBar { "tabs", on = 2 },
    Tappable { "tutorial", hotkey = "escape", w = "fill", h = "fill", fill = "veil .4", active = false,
        Card { anchor = "bottom", dy = -204, Heading { textKey = "TXT_RIGHT_FOR_A_LIKE" },
            Text { style = "text", w = "fill", textKey = "TXT_LEFT_FOR_A_PASS" },
            Button { "tutorialCloseButton", textKey = "TXT_I_SEE", dy = 8, hotkey = "enter" } },
        Pic { "hand", src = "ui/hand", w = 232, h = 336, fit = "contain", anchor = "bottom", dy = -840,
            loop = { kind = "moveBy", side = "right", distance = 220, seconds = .8, swing = true } } } }
