-- Effects in front of everything, including the dialogue, by the names that scripts use.
local function passing(own)
    own.motion.showFirst, own.motion.hideAfter = true, true
    return Stack(with({ w = "fill", h = "fill", active = false }, own))
end

-- Eyelids, which close and open once while they are shown.
local function lid(edge, dy, side)
    return Box { abs = true, anchor = edge, dy = dy, w = 1600, h = 1640, radius = 420, fill = "phone_edge",
        loop = { kind = "moveBy", side = side, distance = 1480, seconds = .35, swing = true } }
end

return Window { safeArea = false, blocks = false,
    passing { "flash", fill = "on_red", motion = { kind = "fade", from = .9, to = 0, seconds = .4, ease = "in" } },
    passing { "blinking", motion = { kind = "fade", from = 1, to = 1, seconds = .7 }, lid("top", -1640, "down"), lid("bottom", 1640, "up") } }
