-- Effects that cover the words too, by the names that scripts use.
local function passing(own)
    own.motion.showFirst, own.motion.hideAfter = true, true
    return Stack(with({ w = "fill", h = "fill", active = false }, own))
end

-- Eyelids: they close and open once while they are shown.
local function lid(dy, side)
    return Box { abs = true, dx = -260, dy = dy, w = 1600, h = 1240, radius = 420, fill = "phone_edge",
        loop = { kind = "moveBy", side = side, distance = 1150, seconds = .35, swing = true } }
end

return Window { blocks = false,
    passing { "flash", fill = "on_red", motion = { kind = "fade", from = .9, to = 0, seconds = .4, ease = "in" } },
    passing { "blinking", motion = { kind = "fade", from = 1, to = 1, seconds = .7 }, lid(-1240, "down"), lid(1920, "up") } }
