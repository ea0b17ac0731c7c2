-- The player can continue reading below it. It is beside the pause button and above the characters' faces.
return Window { blocks = false,
    Row { "strip", anchor = "top right", dx = -48, dy = 40, w = 848, min_h = 132, radius = 40, fill = "paper", edge = "edge", edge_h = 10,
        shadow = paper_shadow, pl = 30, pr = 36, py = 16, gap = 24,
        motion = { kind = "slideIn", side = "up", distance = 220, seconds = .26 },
        Icon { src = "trophy", size = 76 },
        Column { grow = 1, Text { style = "caps", textKey = "TXT_CHALLENGE_DONE", color = "text2" },
            Text { "headerLabel", style = "strong", line = 48, w = "fill" } },
        Prize { "prize", size = 64, style = "section" } } }
