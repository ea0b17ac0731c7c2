-- Two wheels in the same place: the player watches an ad to spin the default one, and pays money to spin the golden
-- one. Elements that differ between them have the states `usual` and `golden`.
local function looks(usual, golden, own) return with_states({ usual = usual, golden = golden }, "usual", own) end

-- The same lamps on the rim as in the picture, but with the other half lit.
local function lamps(first, second)
    local all = { "lamps", w = 900, h = 900 }
    for i = 0, 23 do
        local angle = math.rad(7.5 + i * 15)
        all[#all + 1] = Box { w = 24, h = 24, radius = 12, fill = i % 2 == 0 and first or second,
            dx = 438 + 413.5 * math.sin(angle), dy = 438 - 413.5 * math.cos(angle) }
    end
    return Stack(all)
end

-- The sectors are named "0" to "7", clockwise from the top.
local function wheel(own)
    local disc = { "wheel", w = 900, h = 900, Pic { src = own.picture, w = 900, h = 900 }, lamps(table.unpack(own.lamps)) }
    for i = 0, 7 do
        local angle, dark = math.rad(i * 45), i % 2 == 0
        disc[#disc + 1] = Column { tostring(i), w = 200, h = 180, align = "center", justify = "center", turn = i * 45,
            dx = 450 - 100 + 262 * math.sin(angle), dy = 450 - 90 - 262 * math.cos(angle),
            Icon { size = 92 },
            Text { style = "section", color = dark and "#fbf2e1" or "#14222f" } }
    end
    return Stack { own[1], anchor = "top", dy = 36, active = own.active, Stack(disc),
        Icon { src = "star_full", size = 88, anchor = "center" } }
end

-- The variants of the spin button, each with its price. They have the same place, and only one is shown.
local function way(own)
    return Column { own[1], w = "fill", gap = 20, align = "center", active = own.active or false,
        Text { "note", w = "fill", text_align = "center" }, own.button }
end
local function other(name, key, is_there)
    return Button { name, style = "page", type = "strong", textKey = key, h = 104, active = is_there }
end

return Window {
    Pic { src = "places/theatre_stage", view = "180 0 1080 1920", w = "fill", h = "fill" },
    Pic(looks({ opacity = 0 }, { opacity = .22 }, { "background", src = "ui/rays", tint = "#ffc978", w = 1920, h = 1920,
        anchor = "top", dy = -314 })),
    Box { safeArea = "bottom", w = "fill", h = 420, anchor = "bottom", fill = "#0c1620" },
    Showcase(Stack { w = 1080, h = 1350, anchor = "bottom",
            Pic { src = "ui/stand", w = 460, h = 420, anchor = "top", dy = 692 },
            wheel { "defaultWheel", picture = "ui/wheel", lamps = { "#fff3d0", "#ffc978" } },
            wheel { "luxuryWheel", active = false, picture = "ui/wheel_golden", lamps = { "#e98a4a", "#fffaf0" } },
            Pic { src = "ui/pointer", w = 96, h = 120, anchor = "top" },
            Pic(looks({ src = "interface/host_otto" }, { src = "interface/host_leo" }, { "manImage", w = 490, h = 560, dx = -24, dy = 776,
                motion = { kind = "slideIn", side = "left", distance = 460, seconds = .3, starts = "shown" } })),
            Box { w = 2000, h = 220, anchor = "bottom", fill = "#0c162000", fill2 = "#0c1620" },
            Column { "dialog", dx = 432, dy = 1008, w = 600, radius = 44, fill = "paper", edge = "edge", edge_h = 10,
                shadow = paper_shadow, px = 40, pt = 54, pb = 40, motion = { kind = "scale", from = 0, to = 1, seconds = .2 },
                Text { "textLabel", style = "answer", weight = 500, w = "fill" },
                NameTag { "nameLabel" } } },
        Column { "spinButton", w = "fill", px = 48, pb = 64, gap = 20, align = "center",
            way { "spinHolder", button = Button { "spin", textKey = "TXT_SPIN", hotkey = "enter" } },
            way { "adHolder", active = true,
                button = Button { "spin", textKey = "TXT_SPIN", cost = { "advertisement", textKey = "TXT_AD" }, hotkey = "enter" } },
            way { "timerHolder", button = Button { "spin", style = "page", gap = 0,
                Row { gap = 20, Icon { src = "clock", dark = true },
                    Text { "timerText", style = "label", countdown = { units = "hms", twoDigits = "ms" } } } } },
            way { "goldenHolder", button = Button { "spin", textKey = "TXT_SPIN_GOLDEN", cost = { nil, "" } } },
            other("moveToLuxuryButton", "TXT_SPIN_TO_GOLDEN", true), other("moveToDefaultButton", "TXT_SPIN_TO_USUAL", false) }),
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "closeButton", icon = "close", hotkey = "escape" },
        Wallet { "wallet", owned = true, diamonds = "", tickets = "" } } }
