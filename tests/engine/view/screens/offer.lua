local function good(icon, text) return Row { w = "fill", gap = 28, Icon { src = icon, size = 68 }, Text { style = "text", line = 58, text = text, grow = 1 } } end
local function plan(name, price, note, on)
    return Tab { w = "fill", flow = "row", min_h = 160, radius = 36, px = 36, gap = 28, border_w = 8, edge_h = 8, group = "plans", is_on = on,
        on = { fill = "paper", border = "deep", edge = "none" }, off = { fill = "inlay", border = "none", edge = "edge" },
        Radio { is_on = on }, Column { grow = 1, Text { style = "strong", size = 46, text = name }, Text { style = "small", text = note, color = "text2" } },
        Text { style = "section", text = price } }
end
return Window { Scene { place = "archive", Figure { src = "interface/librarian_smile", w = 784, h = 1400, anchor = "top", dy = 104 } },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { icon = "close" } },
    Sheet { Heading { text = "The season ticket" },
        good("ticket", "Every chapter at once, without waiting"), good("no_ads", "No ads at all"), good("diamond", "10 diamonds every day"),
        Column { w = "fill", gap = 20, plan("A year", "€47.99", "€4.00 a month", true), plan("A month", "€6.99", "renews every month") },
        Button { text = "Take the year for €47.99" },
        Text { style = "small", text = "Renews until you end it, at any time, in Settings.", w = "fill", text_align = "center", color = "text2", dy = -4 } } }
