-- Pictures. Icons with a light version use it on dark backgrounds and, in the dark theme, on paper as well.
local light = {}
for name in ([[advertisement back calendar camera chat check clock close copy delete filter gift help home info
    language letters lock mail music_on no_ads paste pause phone play profile search settings sound_on unlocked
    vibration views wifi_off]]):gmatch "%S+" do light[name] = true end
-- Returns the light version of an icon, or nil if it has none.
function light_form(name) return light[name] and "interface/" .. name .. "_light" or nil end
local own_folder = { letters = "ui/", moon = "ui/" }

-- Icon { src = "heart", size = 56, dark = true }: `dark` is for a background that is always dark,
-- `plain` for one that is always light.
function Icon(own)
    local name, size, dark, plain = take(own, "src"), take(own, "size", 56), take(own, "dark"), take(own, "plain")
    local path = (own_folder[name] or "interface/") .. (name or "")
    return Pic(with({ fit = "contain", w = size, h = size, src = name and path .. (dark and light[name] and "_light" or ""),
        dark_src = name and not dark and not plain and light[name] and path .. "_light" or nil }, own))
end

-- A reward and its amount, filled in by ShowReward: Prize { "prize", size = 52, style = "label" }
function Prize(own)
    return Row(with({ gap = 10, Icon { size = take(own, "size") }, Text { style = take(own, "style") } }, own))
end

function Stroke(own)
    local width = take(own, "w", 260)
    return Pic(with({ src = "ui/stroke", w = width, h = width * .09, fit = "contain", fx = 0 }, own))
end
function Skyline() return Pic { src = "ui/skyline", w = "fill", h = 240 } end
-- The top edge of the page where it covers a picture, cut like paper.
function Cut(own) return Pic(with({ src = "ui/cut", w = "fill", h = 130, fy = 0 }, own)) end

-- The face of a figure in a circle. `src` lists the layers of the figure.
function Face(own)
    local size = take(own, "size", 124)
    return Stack { w = size, h = size, radius = size / 2, fill = take(own, "fill", "deep"),
        Pic(with({ w = size, h = size, radius = size / 2, view = "150 40 260 260" }, own)) }
end
function Cover(own)
    return Pic(with({ w = 268, ratio = 4 / 3, radius = 24 }, own))
end

-- A standing figure, and a scene with a place and a figure. A figure that is closer to the viewer has anchor = "top"
-- and `h`, its height on a screen that is 1920 units high. It grows on a higher screen.
function Figure(own)
    local high = take(own, "h")
    local size = high and { h = high / 19.2 .. "%", min_h = high } or { h = "fill", max_h = 1920 }
    return Pic(with(with({ abs = true, ratio = 1000 / 560, anchor = "bottom" }, size), own))
end
function Scene(own)
    local place, figure = take(own, "place"), take(own, "figure")
    return Stack(with({ safeArea = false, w = "fill", h = "fill", Pic { src = "places/" .. place, w = "fill", h = "fill" },
        figure and Figure { src = figure } }, own))
end

-- The conductor, who sells the VIP pass, and the platform on which he stands.
conductor = "hero_otto/otto_male_white hero_otto/otto_smile hero_otto_uniform/otto_uniform hero_otto/front_otto_grey " ..
    "hero_otto_uniform/otto_cap"
function Platform(own)
    return Stack { safeArea = false, w = "fill", h = "fill",
        Pic { src = "places/platform", view = "264 0 1080 1920", w = "fill", h = "fill", fy = 0 },
        Figure(with({ src = conductor, h = 1300, anchor = "top", dy = 96 }, own)) }
end

-- The librarian, who sells the Club, and the archive in which she stands. The quill in her hair stays clear of the close
-- button.
function Archive(own)
    return Scene { place = "archive",
        Figure(with({ src = "interface/librarian_smile", h = 1340, anchor = "top", dx = -96, dy = 88 }, own)) }
end
