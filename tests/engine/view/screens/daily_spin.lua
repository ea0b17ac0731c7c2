local wheel = { flow = "stack", w = 984, h = 984, anchor = "top", dy = 214, Pic { src = "ui/wheel", w = 984, h = 984 },
    Icon { src = "star_full", size = 96, dark = true, anchor = "center" } }
for i, prize in ipairs { { "diamond", "50" }, { "diamond", "5" }, { "ticket", "1" }, { "diamond", "10" }, { "gift" },
    { "diamond", "3" }, { "ticket", "2" }, { "diamond", "20" } } do
    local angle, dark = math.rad((i - 1) * 45), i % 2 == 1
    wheel[#wheel + 1] = Column { w = 160, h = 190, align = "center", justify = "center", gap = 2, turn = (i - 1) * 45,
        dx = 492 - 80 + 284 * math.sin(angle), dy = 492 - 95 - 284 * math.cos(angle),
        Icon { src = prize[1], size = prize[2] and 96 or 120, dark = dark },
        prize[2] and Text { style = "heading", text = prize[2], color = dark and "#fbf2e1" or "#14222f" } }
end
return Window { Pic { src = "places/theatre_stage", view = "180 0 1080 1920", w = "fill", h = "fill" },
    Box { w = "fill", h = 240, dy = 1360, fill = "#0c162000", fill2 = "#0c1620" }, Box { w = "fill", h = 330, dy = 1600, fill = "#0c1620" },
    Pic { src = "ui/stand", w = 460, h = 420, anchor = "top", dy = 944 }, Box(wheel),
    Pic { src = "ui/pointer", w = 104, h = 130, anchor = "top", dy = 176 },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { icon = "close" }, Wallet { diamonds = "340", tickets = "3" } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 12, align = "center",
        Text { style = "title", text = "Tonight’s turn" }, Text { text = "One free turn every day. Up to 50 diamonds." }, Space(16),
        Button { text = "Turn the wheel" } } }
