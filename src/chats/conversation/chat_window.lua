-- The messages: the character's texts and photos, each with reactions to choose from, and the player's texts.
local function reactions()
    return Row { "reactions", pl = 24, dy = -16, gap = 10, active = false,
        Tappable { "emoji", template = true, w = 100, h = 88, radius = 40, fill = "paper", edge = "edge", edge_h = 6, border = "line",
            border_w = 3, press = true, Icon { "image", size = 56, anchor = "center", dy = -2 } },
        Icon { "emojiImage", size = 72, active = false } }
end
local words = Column { "heroMessage", template = true, w = "fill", Bubble { "words" }, reactions() }
local photo = Column { "photoMessage", template = true, w = "fill",
    Stack { "frame", w = 480, h = 420, sharp = { w = 620, h = 620 }, radius = 40, clip = true, fill = "line",
        Pic { "photo", w = "fill", h = "fill", effect = "blur", strength = .5, sharp = { strength = 0 } },
        Stack { "blurContainer", w = 432, h = 148, anchor = "center",
            Button { "button", style = "deep", textKey = "TXT_LOOK", cost = { "diamond", "" }, h = 148, shadow = answer_shadow } } },
    reactions() }

local top = Column { "topPanel", w = "fill", fill = "deep",
    Row { w = "fill", h = 170, pl = 36, pr = 40, gap = 26, Icon { src = "back", size = 52, dark = true },
        Face { "portraitImage", size = 116, view = "0 0 360 360" },
        Column { grow = 1, Text { "characterName", style = "strong", size = 46, lines = 1 },
            Row { gap = 12, dy = -4, Box(with_states({ online = { fill = "#6fbdb2" }, offline = { fill = "deep_edge" } }, "online",
                    { "status", w = 18, h = 18, radius = 9 })),
                Text { "statusText", style = "small" } } },
        Tappable { "diamondsBadge", flow = "row", h = 120, gap = 12, Icon { src = "diamond", size = 50, flightTarget = "diamonds" },
            Text { "diamonds", style = "strong", balance = "diamonds" } },
        Tappable { "arrowBack", abs = true, w = 124, h = 170 } },
    PageProgress { "conversationProgress", h = 10, radius = 0, fill = "deep_edge" } }

-- The lower part of the chat: the answers, the countdown while the character sleeps, or the end of the chat.
local function night(own)
    local sky = { w = "fill", px = 32, pt = 44, pb = 40, gap = 22, fill = "page", align = "center", active = false }
    for _, star in ipairs { { 120, 60, 20 }, { 250, 170, 14 }, { 816, 84, 22 }, { 700, 40, 12 }, { 60, 250, 14 }, { 880, 230, 16 } } do
        sky[#sky + 1] = Pic { src = "effects/spark", abs = true, dx = star[1], dy = star[2], w = star[3], h = star[3], opacity = .7 }
    end
    return Column(with(sky, own))
end
local foot = Column { "bottomPanel", w = "fill", anchor = "bottom",
    Column { "choicesContainer", w = "fill", px = 32, pt = 28, pb = 40, gap = 18, fill = "inlay",
        AnswerPlace { "choice", piece = PhoneAnswer, template = true } },
    night { "waitingContainer",
        Stack { w = 176, h = 176, Face { "portraitImage", size = 176, view = "0 0 360 360", tint = "#8f9bc4" },
            Icon { src = "moon", size = 72, anchor = "top right", dx = 22, dy = -14 } },
        Column { align = "center", Text { "characterName", style = "section" },
            Text { textKey = "TXT_ASLEEP", color = "on_page2", dy = -6 } },
        Text { "waitingTimer", style = "title", countdown = { units = "ms", twoDigits = "s" } },
        Text { style = "small", textKey = "TXT_CHAT_GOES_ON", color = "on_page2" },
        Button { "wakeButton", textKey = "TXT_WAKE_UP_NOW", cost = { "diamond", "" }, dy = 8 },
        Button { "wakeForFree", textKey = "TXT_WAKE_UP_NOW", dy = 8 } },
    night { "chatEndContainer",
        Text { style = "section", textKey = "TXT_CHAT_ENDED" },
        Text { style = "small", textKey = "TXT_CHAT_ENDED_INFO", color = "on_page2" } } }

return Window { fill = "page", Skyline(),
    Phone { head = top,
        Stack { w = "fill", grow = 1,
            Scroll { "chatContainer", w = "fill", h = "fill",
                Column { "chatContent", w = "fill", px = 32, pt = 28, pb = 28, gap = 20, justify = "end", words, photo,
                    Bubble { "playerMessage", template = true, mine = true,
                        Icon { "reaction", size = 64, abs = true, anchor = "bottom right", dx = 22, dy = 30, active = false } } } },
            Toast { "chatTip", icon = "reaction_1", anchor = "top", dy = 24, h = "fit", min_h = 112, max_w = 880, py = 22,
                active = false },
            foot } } }
