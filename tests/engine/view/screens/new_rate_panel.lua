-- Stars, and words for those who give few. Stands in the windows of the early-access books.
return Column { w = "fill", gap = 28, color = "text", motion = { kind = "moveBy", side = "up", distance = 420, seconds = .2 },
    Stars { "starsController", chosen = 3 },
    Column { "feedbackPanel", w = "fill", Field { "feedbackInputField", multiline = true, h = 260, hint = "What was missing?",
        text = "More of the cat. And I’d have liked to keep the slipper." } } }
