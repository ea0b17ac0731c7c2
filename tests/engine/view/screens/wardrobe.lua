local figures = Layout "figures"
local function cloth(garment, price, chosen)
    return Column { w = 228, h = 316, radius = 36, fill = chosen and "deep" or "inlay", edge = chosen and "deep_edge" or "edge", clip = true,
        Pic { src = "hero_main/main_" .. garment, view = "24 340 530 542", w = 228, h = 233 },
        Row { w = "fill", grow = 1, gap = 8, justify = "center", Icon { src = price and "diamond" or "check", size = 40, dark = chosen },
            Text { style = "strong", size = 38, text = price or "Yours" } } }
end
return Window { Pic { src = "places/flat_morning", view = "230 0 980 1742", w = "fill", h = "fill" },
    Figure { src = figures.main { skin = "latino", mood = "smile", hair = "updo", garment = "evening_emerald", extra = "main_necklace" }, w = 840, h = 1500, anchor = "top", dy = 50 },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { icon = "back" }, Wallet { diamonds = "340" } },
    Sheet { Text { style = "heading", text = "An evening at the theatre" },
        Choice { group = "kind", w = "fill", radius = 38, { text = "Hair" }, { text = "Clothes", is_on = true }, { text = "Extras" } },
        Row { w = "fill", justify = "between", cloth "casual", cloth("evening_emerald", "20", true), cloth("dress_red", "15"), cloth "coat_grey" },
        Button { text = "Wear the green one", cost = { "diamond", "20" } } } }
