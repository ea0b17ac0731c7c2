-- Beside the face and above the text.
return Window { blocks = false, follow = { rule = "aboveListed", windows = { "SmartphoneWindow" } },
    Row { "badge", active = false, anchor = "bottom left", dx = 64, dy = -860, h = 148, pl = 24, pr = 36, gap = 16,
        radius = 60, fill = "lamp",
        Pic { "icon", w = 112, h = 112, fit = "contain" }, Text { "amount", style = "section" } } }
