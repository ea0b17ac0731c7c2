-- What is said: the character's words and photos with the reactions to choose from, and the player's words.
local function reactions(own)
    local row = { "reactions", pl = 24, dy = -16, gap = 10, active = #own > 0,
        Tappable { "emoji", template = true, w = 100, h = 88, radius = 40, fill = "paper", edge = "edge", edge_h = 6, border = "line",
            border_w = 3, press = true, Icon { "image", size = 56, anchor = "center", dy = -2 } } }
    for _, icon in ipairs(own) do
        row[#row + 1] = Tappable { w = 100, h = 88, radius = 40, fill = "paper", edge = "edge", edge_h = 6, border = "line", border_w = 3,
            Icon { src = icon, size = 56, anchor = "center", dy = -2 } }
    end
    row[#row + 1] = Icon { "emojiImage", size = 72, active = false }
    return Row(row)
end
local function words(own)
    local emojis = take(own, "emojis", {})
    return Column { own[1], template = own.template, w = "fill", Bubble { text = own.text }, reactions(emojis) }
end
local function photo(own)
    return Column { own[1], template = own.template, w = "fill",
        Stack { w = 480, h = 420, radius = 40, clip = true, fill = "line",
            Pic { "photo", src = own.src, w = "fill", h = "fill", effect = "blur", strength = .5 },
            Stack { "blurContainer", w = 416, h = 128, anchor = "center",
                Button { "button", style = "deep", text = "Look", cost = { "diamond", own.price }, h = 128, shadow = answer_shadow } } },
        reactions {} }
end

local top = Column { "topPanel", w = "fill", fill = "deep",
    Row { w = "fill", h = 170, pl = 36, pr = 40, gap = 26, Icon { src = "back", size = 52, dark = true },
        Face { "portraitImage", src = "noah/noah_avatar", size = 116, view = "0 0 360 360" },
        Column { grow = 1, Text { "characterName", style = "strong", size = 46, text = "Noah Bell", lines = 1 },
            Row { gap = 12, dy = -4, Box(with_states({ online = { fill = "#6fbdb2" }, offline = { fill = "deep_edge" } }, "online",
                    { "status", w = 18, h = 18, radius = 9 })),
                Text { "statusText", style = "small", text = "online" } } },
        Tappable { "diamondsBadge", flow = "row", h = 120, gap = 12, Icon { src = "diamond", size = 50 },
            Text { "diamonds", style = "strong", text = "340" } },
        Tappable { "arrowBack", abs = true, w = 124, h = 170, hotkey = "escape" } },
    PageProgress { "conversationProgress", h = 10, radius = 0, filled = .72, fill = "deep_edge" } }

-- The foot of the telephone: answers, the character's sleep, or the end.
local function night(own)
    local sky = { w = "fill", px = 32, pt = 44, pb = 40, gap = 22, fill = "page", align = "center", active = false }
    for _, star in ipairs { { 120, 60, 20 }, { 250, 170, 14 }, { 816, 84, 22 }, { 700, 40, 12 }, { 60, 250, 14 }, { 880, 230, 16 } } do
        sky[#sky + 1] = Pic { src = "effects/spark", abs = true, dx = star[1], dy = star[2], w = star[3], h = star[3], opacity = .7 }
    end
    return Column(with(sky, own))
end
local foot = Column { "bottomPanel", w = "fill",
    Column { "choicesContainer", w = "fill", px = 32, pt = 28, pb = 40, gap = 18, fill = "inlay",
        AnswerPlace { "choice", piece = PhoneAnswer, template = true },
        PhoneAnswer { text = "Always." }, PhoneAnswer { text = "Do we know each other?" },
        PhoneAnswer { text = "I meant it. All of it.", cost = { "diamond", "8" } } },
    night { "waitingContainer",
        Stack { w = 176, h = 176,
            Face { "portraitImage", src = "noah/noah_avatar", size = 176, view = "0 0 360 360", tint = "#8f9bc4" },
            Icon { src = "moon", size = 72, anchor = "top right", dx = 22, dy = -14 } },
        Column { align = "center", Text { "characterName", style = "section", text = "Noah Bell" },
            Text { text = "asleep", color = "on_page2", dy = -6 } },
        Text { "waitingTimer", style = "title", text = "47:12" },
        Text { style = "small", text = "Then the chat goes on by itself.", color = "on_page2" },
        Button { "wakeButton", text = "Wake up now", cost = { "diamond", "8" }, dy = 8 } },
    night { "chatEndContainer",
        Text { style = "section", text = "That was all, for now" },
        Text { style = "small", text = "What was said stays here.", color = "on_page2" } } }

return Window { fill = "page", Skyline(),
    Phone { head = top,
        Stack { w = "fill", grow = 1,
            Scroll { "chatContainer", w = "fill", h = "fill", Column { "chatContent", w = "fill", px = 32, pt = 28, pb = 28, gap = 20,
                words { "heroMessage", template = true }, photo { "photoMessage", template = true },
                Bubble { "playerMessage", template = true, mine = true,
                    Icon { "reaction", size = 64, abs = true, anchor = "bottom right", dx = 10, dy = 20, active = false } },
                Bubble { text = "This is what an hour looks like from behind." }, photo { src = "noah/noah_tower", price = "15" },
                Bubble { mine = true, text = "No. I’d say it all again." }, Bubble { text = "Three o’clock." },
                words { text = "Awake, Ann?", emojis = { "reaction_1", "reaction_2", "reaction_3" } } } },
            Toast { "chatTip", icon = "reaction_1", text = "He puts the screwdriver down", anchor = "top", dy = 24, active = false,
                motion = { kind = "fade", seconds = .5 } } },
        foot } }
