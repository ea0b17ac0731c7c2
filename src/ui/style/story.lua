-- What speaks in a story.

function NameTag(own)
    return Row(with({ abs = true, anchor = "top left", dx = 40, dy = -44, h = 80, px = 32, radius = 26, fill = "deep",
        Text { style = "name", text = take(own, "text") } }, own))
end
local function next_mark(dx)
    return Pic { "next", src = "ui/next", abs = true, anchor = "bottom right", w = 44, h = 32, dx = dx, dy = -44 }
end

-- Elements: text, speaker, next.
function Speech(own)
    return Column(with({ w = 984, radius = 44, fill = "paper", edge = "edge", edge_h = 10, shadow = paper_shadow,
        px = 52, pt = 62, pb = 50, min_h = 360,
        Text { "text", style = "story", text = take(own, "text"), w = "fill" },
        NameTag { "speaker", text = take(own, "speaker") }, next_mark(-44) }, own))
end

function Thought(own)
    local function disc(size, x, y, edge)
        return Box { abs = true, anchor = "top left", dx = x, dy = y, w = size, h = size, radius = size / 2,
            fill = "thought", edge = "thought_edge", edge_h = edge }
    end
    return Column(with({ w = 984, radius = 88, fill = "thought", edge = "thought_edge", edge_h = 10,
        shadow = paper_shadow, px = 72, pt = 60, pb = 56, min_h = 300, justify = "center",
        Text { "text", style = "thought", text = take(own, "text"), w = "fill", text_align = "center" },
        disc(60, 64, -72, 6), disc(36, 112, -122, 4), next_mark(-64) }, own))
end

function Narrator(own)
    return Column(with({ w = 984, radius = 36, fill = "page", px = 48, py = 32,
        Text { "text", style = "narrator", text = take(own, "text"), w = "fill", text_align = "center" } }, own))
end

-- A telephone with a conversation on it. Elements: name, status, face, back.
function Phone(own)
    return Column(with({ w = 984, h = 1840, anchor = "center", radius = 84, fill = "phone", edge = "phone_edge", edge_h = 8,
        shadow = paper_shadow, p = 18 }, { Column(with({ w = "fill", grow = 1, radius = 66, fill = "paper", clip = true,
        Row { w = "fill", h = 176, px = 36, gap = 26, fill = "deep", Icon { "back", src = "back", size = 52, dark = true },
            Face { "face", src = take(own, "figure"), size = 116, fill = "#f1a63c", view = "150 105 270 270" },
            Column { grow = 1, Text { "name", style = "strong", size = 46, text = take(own, "name") },
                Text { "status", style = "small", color = "#d3e2dd", text = take(own, "status"), dy = -4 } },
            Icon { src = "phone", size = 60, dark = true } } }, own)) }))
end
function Bubble(own)
    local mine = take(own, "mine")
    return Row(with({ w = "fill", justify = mine and "end" or "start", Row { max_w = 720, px = 36, py = 24, radius = 40,
        fill = mine and "deep" or "inlay", Text { "text", text = take(own, "text") } } }, own))
end
function PhoneAnswer(own) return Answer(with({ min_h = 136, type = "strong", shadow = "0 1 0" }, own)) end

-- At the right edge of the story, before it or behind windows; see the class FloatingButton.
function FloatingButton(own)
    return Button(with({ style = "page", w = "fit", h = 104, type = "strong", dx = -32,
        follow = { rule = "frontOfListed", goneUnder = { "ChapterFinishedWindow" },
            windows = { "NameInputWindow", "NameInputWindowV2", "CustomizationWindowV2" } } }, own))
end
