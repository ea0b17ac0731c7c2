-- For choosing clothes and other items: full-screen pages, and a strip with a cell for each page. Controlled by the
-- class OfferPicker.

-- The full-screen pages. The child is the content of each page and contains a picture called "picture".
function OfferPages(own)
    return Scroll(with({ "pages", flow = "row", pages = true, w = "fill", h = "fill", safeArea = false },
        { Stack { "page", template = true, w = "fill", h = "fill", blocks = false, take(own, 1) } }))
end

-- Sparks around an item that costs something.
function Sparks(own)
    local sparks = { "sparks", w = "fill", h = "fill", active = false, blocks = false }
    for i, at in ipairs { { 170, 420, 96 }, { 880, 300, 120 }, { 930, 760, 84 }, { 120, 860, 110 }, { 770, 120, 70 } } do
        sparks[i + 1] = Pic { src = "effects/spark", abs = true, dx = at[1], dy = at[2], w = at[3], h = at[3], scale = 0,
            loop = { kind = "scale", from = 0, to = 1, seconds = .5 + .12 * i, swing = true, pause = .2 * i } }
    end
    return Stack(with(sparks, own or {}))
end

-- A row of cells; up to four are visible.
function OfferCells()
    local light, dark = { fill = "inlay", edge = "edge", color = "text" }, { fill = "deep", edge = "deep_edge", color = "on_deep" }
    return Scroll { "cells", flow = "row", gap = 24, w = 984, h = 316,
        Tappable { "cell", template = true, flow = "column", w = 228, h = 316, radius = 36, edge_h = 10, clip = true,
            fill = light.fill, edge = light.edge, color = light.color, idle = light, chosen = dark, press = true,
            free = { border_w = 0 }, paid = { border = "lamp", border_w = 6 },
            Pic { "thing", w = "fill", grow = 1, fit = "contain" },
            Row { "caption", w = "fill", h = 83, gap = 8, justify = "center",
                Icon { "diamond", src = "diamond", size = 40 },
                Row { "owned", Icon { src = "check", size = 40, idle = { active = true }, chosen = { active = false } },
                    Icon { src = "check", size = 40, dark = true, active = false, idle = { active = false }, chosen = { active = true } } },
                Text { "price", style = "strong", size = 38 } } } }
end

-- The title of the current offer, and the button that chooses it.
function OfferTitle()
    return Column { w = "fill", gap = 4,
        Text { "counter", style = "caps", color = "text2" },
        Text { "title", style = "heading", w = "fill", short = { size = 62, line = 74 }, long = { size = 48, line = 60 } },
        Text { "description", style = "text", w = "fill", active = false } }
end
function OfferConfirm()
    return Stack { w = "fill",
        Button { "confirmFree" },
        Button { "confirmPaid", cost = { "diamond", "" }, active = false } }
end
function OfferWallet()
    return Row { w = "fill", px = 48, pt = 40, justify = "end",
        Tappable { "wallet", active = false, motion = { kind = "shake", from = 18, seconds = .4 }, Wallet { diamonds = "0" } } }
end
