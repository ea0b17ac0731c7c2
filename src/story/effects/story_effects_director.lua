-- Effects before the characters, by the names that scripts use. Others: effects_behind_characters, effects_before_all.
local function lasting(name, parts)
    return Stack(with({ name, w = "fill", h = "fill", active = false,
        motion = { kind = "fade", seconds = .8, showFirst = true } }, parts))
end

-- Pictures on their way for ever, from beyond one edge of the screen to beyond the other, at both sides of the face.
local function stream(own)
    local parts = {}
    for i = 1, own.count do
        local part, other = i * .618 % 1, i * .755 % 1     -- spread evenly, never alike
        local size = own.least + (own.most - own.least) * other
        local x = part < .5 and part * 620 or 1080 - (1 - part) * 620
        local ahead = (i - 1) * 1500 / own.count           -- one after another
        local distance = 1920 + size + ahead
        parts[i] = Stack { abs = true, w = size, h = size, dx = x - size / 2,
            dy = own.side == "up" and 1920 + ahead or -size - ahead,
            loop = { kind = "moveBy", side = own.side, distance = distance, seconds = distance / own.speed, ease = "linear" },
            Pic { src = own.src, w = size, h = size,
                loop = { kind = "turn", from = -own.sway, to = own.sway, seconds = 1.2 + part, swing = true } } }
    end
    return parts
end

local function cloud(x, y, w, way, seconds)
    return Pic { src = "effects/cloud", abs = true, dx = x, dy = y, w = w, h = w * .44,
        loop = { kind = "moveBy", side = "right", distance = way, seconds = seconds, swing = true } }
end

return Window { blocks = false,
    -- It burns down.
    Pic { "candle", src = "effects/candle", anchor = "bottom right", dx = -24, dy = -470, w = 210, h = 336, active = false,
        motion = { kind = "fade", from = 1, to = 1, seconds = 20, showFirst = true, hideAfter = true } },
    lasting("hearts", stream { src = "interface/heart_full", count = 14, least = 44, most = 104, side = "up", speed = 330, sway = 14 }),
    lasting("shyness", stream { src = "effects/petal", count = 16, least = 38, most = 84, side = "down", speed = 250, sway = 40 }),
    lasting("dream", {
        cloud(-260, -130, 760, 70, 7), cloud(560, -150, 820, -80, 8),
        cloud(-330, 1010, 700, 90, 9), cloud(720, 1090, 720, -90, 8),
        cloud(-220, 1330, 980, -70, 7), cloud(420, 1420, 980, 80, 9) }) }
