-- Effects between the background and the characters, by the names that scripts use.
local function lasting(own)
    return Stack(with({ w = "fill", h = "fill", active = false,
        motion = { kind = "fade", seconds = .8, showFirst = true } }, own))
end
local function pulsing(src, size, y, most, seconds)
    return Pic { src = src, abs = true, dx = 540 - size / 2, dy = y - size / 2, w = size, h = size,
        loop = { kind = "fade", from = .45, to = most, seconds = seconds, swing = true } }
end

return Stack { w = "fill", h = "fill",
    lasting { "dream", fill = "thought .3" },
    lasting { "matebonding",
        OnFigure { pulsing("effects/portal", 1180, 760, 1, 1.6), pulsing("effects/portal_rays", 1400, 760, .9, 1.1) } },
    lasting { "dominantaura", OnFigure { pulsing("effects/aura", 1500, 820, 1, 1.3) } } }
