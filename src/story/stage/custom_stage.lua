-- Layers from back to front. Each motion has a box of its own, so that overlapping motions all end in the rest
-- position.
local function whole(own) return Stack(with({ w = "fill", h = "fill" }, own)) end
local function glint(x, y, size)
    return Pic { src = "effects/spark", abs = true, dx = x - size / 2, dy = y - size / 2, w = size, h = size,
        loop = { kind = "scale", from = 0, to = 1, seconds = .3, swing = true } }
end

return Window { safeArea = false, blocks = false, fill = "page",
    whole { "zoom",
        whole { "shaking", motion = { kind = "shake", from = 25, seconds = .6 },
            whole { "shaking", motion = { kind = "scale", from = 1.2, to = 1, seconds = .6 },
                Stack { "place", w = "111%", min_w = 1440, h = "fill", anchor = "top center",
                    Pic { "background", w = "fill", h = "fill" },
                    Pic { "blur", w = "fill", h = "fill", effect = "blur", strength = .33, active = false,
                        motion = { kind = "fade", seconds = .5, showFirst = true } } },
                Box { "dimmer", w = "fill", h = "fill", fill = "veil .2", opacity = 0 },
                Box { "lightoff", w = "fill", h = "fill", fill = "veil .6", active = false,
                    motion = { kind = "fade", seconds = .5, showFirst = true } } } },
        Layout "effects_behind_characters",
        whole { "sit",
            whole { "character", template = true, active = false, Figure { "figure" },
                OnFigure { "eyeshine", active = false,
                    motion = { kind = "fade", from = 1, to = 1, seconds = 1.2, showFirst = true, hideAfter = true },
                    glint(552, 388, 150), glint(640, 322, 74) } } } } }
