local function arrow(name, side, turn)
    return Tappable { name, w = 120, h = 240, anchor = side, press = { scale = .9 },
        Icon { src = "back", size = 72, dark = true, anchor = "center", turn = turn } }
end
local function above_sheet(own) return Stack(with({ w = "fill", h = "fill", pt = 130, pb = 830 }, own)) end
return Window { dim = .4, blur = 9, appearSeconds = .5, motion = { kind = "fade", seconds = .5 },
    Pic { "background", w = "fill", h = "fill", effect = "blur", strength = .5 },
    Stack { "picker", w = "fill", h = "fill",
        OfferPages { above_sheet { Stack { w = 760, h = 760, anchor = "center", shrinkInto = true, radius = 380, fill = "paper",
            edge = "edge", edge_h = 10, Pic { "picture", w = 560, h = 560, fit = "contain", anchor = "center" } } } },
        Sparks(),
        above_sheet { px = 16, single = { active = false },
            arrow("leftArrow", "left"), arrow("rightArrow", "right", 180) },
        Stack { w = "fill", single = { active = false }, OfferWallet() },
        Sheet {
            OfferTitle(),
            Column { w = "fill", gap = 28, single = { active = false }, OfferCells(), OfferConfirm() } } } }
