-- The texts of a story, its phone, and the elements on top of its figures.

-- A box whose coordinates match those of a figure, wherever the figure is on the screen.
function OnFigure(own)
    return Stack(with({ w = 1080, h = 1920, anchor = "bottom", shrinkInto = true }, own))
end

function NameTag(own)
    return Row(with({ abs = true, anchor = "top left", dx = 40, dy = -44, h = 80, px = 32, radius = 26, fill = "deep",
        Text { style = "name", text = take(own, "text") } }, own))
end
local function next_mark(dx, dy)
    return Pic { "next", src = "ui/next", abs = true, anchor = "bottom right", w = 44, h = 32, dx = dx, dy = dy or -44 }
end

-- Elements: text, speaker, next. hasNext = false: without the mark `next`, because answers follow.
function Speech(own)
    local mark = take(own, "hasNext", true) and next_mark(-44, -22)
    return Column(with({ w = 984, radius = 44, fill = "paper", edge = "edge", edge_h = 10, shadow = paper_shadow,
        px = 52, pt = 62, pb = 50, min_h = 360,
        Text { "text", style = "story", text = take(own, "text"), w = "fill" },
        NameTag { "speaker", text = take(own, "speaker") }, mark }, own))
end

function Thought(own)
    local function disc(size, x, y, edge)
        return Box { abs = true, anchor = "top left", dx = x, dy = y, w = size, h = size, radius = size / 2,
            fill = "thought", edge = "thought_edge", edge_h = edge }
    end
    return Column(with({ w = 984, radius = 88, fill = "thought", edge = "thought_edge", edge_h = 10,
        shadow = paper_shadow, px = 72, pt = 60, pb = 56, min_h = 300, justify = "center",
        Text { "text", style = "thought", text = take(own, "text"), w = "fill", text_align = "center" },
        NameTag { "speaker", dx = 168 }, disc(60, 64, -72, 6), disc(36, 112, -122, 4), next_mark(-64, -22) }, own))
end

-- hasNext = true: with the mark `next`.
function Narrator(own)
    local mark = take(own, "hasNext") and next_mark(-36, -48)
    return Column(with({ w = 984, radius = 36, fill = "page", px = mark and 108 or 48, py = 32,
        Text { "text", style = "narrator", text = take(own, "text"), w = "fill", text_align = "center" },
        mark }, own))
end

-- The other person in a chat, controlled by the class InterlocutorView. Elements: face, letter, name, status.
function Interlocutor(own)
    local size, name, status = take(own, "size", 116), take(own, "name"), take(own, "status")
    return Row(with({ gap = 26, grow = 1,
        Stack { w = size, h = size,
            Face { "face", src = take(own, "figure"), size = size, fill = "#f1a63c", view = "150 105 270 270" },
            Text { "letter", style = "heading", color = "on_lamp", anchor = "center" } },
        Column { grow = 1, Text { "name", style = take(own, "type", "strong"), size = 46, text = name },
            Text { "status", style = "small", text = status, dy = -4 } } }, own))
end

-- A phone that shows a conversation. Elements: back, interlocutor, call, and diamondsBadge with diamonds. `head`
-- replaces all of them.
function Phone(own)
    local head = take(own, "head") or Row { w = "fill", h = 176, px = 36, gap = 26, fill = "deep", edge = "deep_edge", edge_h = 6,
        Icon { src = "back", size = 52, dark = true },
        Interlocutor { "interlocutor", figure = take(own, "figure"), name = take(own, "name"), status = take(own, "status") },
        Icon { "call", src = "phone", size = 60, dark = true },
        Tappable { "diamondsBadge", active = false, flow = "row", h = 120, gap = 12,
            Icon { src = "diamond", size = 50 }, Text { "diamonds", style = "strong", balance = "diamonds" } },
        Tappable { "back", abs = true, w = 124, h = 176 } }
    return Column { w = "fill", h = "fill", px = 48, py = 40,
        Column { w = "fill", grow = 1, radius = 84, fill = "phone", edge = "phone_edge", edge_h = 8, shadow = paper_shadow, p = 18,
            Column(with({ w = "fill", grow = 1, radius = 66, fill = "paper", clip = true, head }, own)) } }
end

-- A message on the phone, controlled by the class MessageItemView. The state "mine" or `mine = true` makes it the
-- player's own message. Elements: portrait, nickname, bubble with text and typing, photo.
function Bubble(own)
    local is_mine = take(own, "mine")
    local function side(theirs, mine) return with(is_mine and mine or theirs, { mine = mine }) end
    local function dot(name) return Box { name, w = 16, h = 16, radius = 8, fill = "text2" } end
    return Row(with(with(side({ justify = "start" }, { justify = "end" }), { w = "fill", gap = 16, align = "end", blocks = false,
        Stack { "portrait", active = false, Face { "face", size = 88, fill = "#f1a63c", view = "150 105 270 270" } },
        Column(with(side({ align = "start" }, { align = "end" }), { gap = 4,
            Text { "nickname", style = "small", weight = 700, color = "text2", active = false },
            Column(with(side({ fill = "inlay" }, { fill = "deep", color = inks.deep }), { "bubble", max_w = 720, px = 36, py = 24,
                radius = 40, paid = { fill = "lamp", color = inks.lamp }, Text { "text", text = take(own, "text") },
                Row { "typing", active = false, h = 58, gap = 14, dot "dot1", dot "dot2", dot "dot3" } })),
            Stack { "photo", active = false, w = 620, h = 620, radius = 40, clip = true, fill = "line",
                Pic { "place", w = "fill", h = "fill" },
                Pic { "hero", w = "fill", h = "fill", view = "40 90 480 480" },
                Pic { "item", w = 460, h = 460, fit = "contain", anchor = "center" } } })) }), own))
end
function PhoneAnswer(own) return Answer(with({ min_h = 136, type = "strong", shadow = "0 1 0" }, own)) end

-- Keeps a button of the story in front of these windows and behind all others.
function in_front_of(...)
    return { rule = "frontOfListed", goneUnder = { "ChapterFinishedWindow" }, windows = { ... } }
end

-- A button at the right edge of the story; see the class FloatingButton.
function FloatingButton(own)
    return Button(with({ style = "page", w = "fit", h = 104, type = "strong", dx = -48,
        follow = in_front_of("NameInputWindow", "NameInputWindowV2", "CustomizationWindowV2") }, own))
end
