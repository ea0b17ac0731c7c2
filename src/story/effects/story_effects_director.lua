-- Effects in front of the characters, by the names that scripts use. The others are in effects_behind_characters and
-- effects_before_all.
local function lasting(name, parts)
    return Stack(with({ name, w = "fill", h = "fill", active = false,
        motion = { kind = "fade", seconds = .8, showFirst = true } }, parts))
end

-- An endless stream of pictures that move from one edge of the screen to the other, on both sides of the face.
local function stream(own)
    local parts = {}
    for i = 1, own.count do
        local part, other = i * .618 % 1, i * .755 % 1     -- evenly spread, but not regular
        local size = own.least + (own.most - own.least) * other
        local x = part < .5 and part * 620 or 1080 - (1 - part) * 620
        local ahead = (i - 1) * 1500 / own.count           -- so that they start one after another
        local distance = 2520 + size + ahead               -- enough for the tallest screen
        local goes_up = own.side == "up"
        parts[i] = Stack { abs = true, w = size, h = size, anchor = goes_up and "bottom left" or "top left", dx = x - size / 2,
            dy = (size + ahead) * (goes_up and 1 or -1),
            loop = { kind = "moveBy", side = own.side, distance = distance, seconds = distance / own.speed, ease = "linear" },
            Pic { src = own.src, w = size, h = size,
                loop = { kind = "turn", from = -own.sway, to = own.sway, seconds = 1.2 + part, swing = true } } }
    end
    return parts
end

local function cloud(edge, x, y, w, way, seconds)
    return Pic { src = "effects/cloud", abs = true, anchor = edge .. " left", dx = x, dy = y, w = w, h = w * .44,
        loop = { kind = "moveBy", side = "right", distance = way, seconds = seconds, swing = true } }
end

return Window { safeArea = false, blocks = false,
    -- The candle burns for 20 seconds.
    Pic { "candle", src = "effects/candle", anchor = "bottom right", dx = -24, dy = -470, w = 210, h = 336, active = false,
        motion = { kind = "fade", from = 1, to = 1, seconds = 20, showFirst = true, hideAfter = true } },
    lasting("hearts", stream { src = "interface/heart_full", count = 14, least = 44, most = 104, side = "up", speed = 330, sway = 14 }),
    lasting("shyness", stream { src = "effects/petal", count = 16, least = 38, most = 84, side = "down", speed = 250, sway = 40 }),
    lasting("dream", {
        cloud("top", -260, -130, 760, 70, 7), cloud("top", 560, -150, 820, -80, 8),
        cloud("bottom", -330, -602, 700, 90, 9), cloud("bottom", 720, -513, 720, -90, 8),
        cloud("bottom", -220, -159, 980, -70, 7), cloud("bottom", 420, -69, 980, 80, 9) }) }
