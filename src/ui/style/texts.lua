-- Stories are set in Vollkorn, the interface in Cabin. Text { "name", style = "heading", text = "…" }
local story, interface = "Vollkorn", "Cabin"
styles = {
    title = { font = story, weight = 600, size = 88, line = 96, lowered = .05 },
    heading = { font = story, weight = 600, size = 62, line = 74, lowered = .05 },
    section = { font = story, weight = 600, size = 48, line = 60, lowered = .05 },
    story = { font = story, weight = 500, size = 52, line = 74 },
    narrator = { font = story, weight = 500, size = 46, line = 64 },
    thought = { font = story, weight = 500, size = 50, line = 72, italic = true },
    answer = { font = story, weight = 600, size = 46, line = 60, lowered = .05 },
    name = { font = story, weight = 600, size = 42, line = 54, lowered = .05 },
    label = { font = interface, weight = 700, size = 46, line = 56 },
    body = { font = interface, weight = 500, size = 42, line = 58 },
    text = { font = interface, weight = 500, size = 44, line = 62 },
    row = { font = interface, weight = 600, size = 44, line = 58 },
    strong = { font = interface, weight = 700, size = 42, line = 54 },
    small = { font = interface, weight = 500, size = 36, line = 48 },
    caps = { font = interface, weight = 700, size = 32, line = 40, track = 2.5 },
}

local text = Text
function Text(own)
    local style = take(own, "style", "body")
    if not styles[style] then error("no such text style: " .. tostring(style), 2) end
    return text(with(styles[style], own))
end

-- The heading of a window with a pen stroke below it.
function Heading(own)
    local name = take(own, 1)
    return Column(with({ w = "fill", gap = 2,
        Text { name, style = "heading", text = take(own, "text"), textKey = take(own, "textKey"), w = "fill" },
        Stroke {} }, own))
end
