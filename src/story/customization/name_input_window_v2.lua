return Window { onlyInBookLocale = true, motion = { kind = "fade", seconds = .26 },
    potentialNames = { "Alex", "Robin", "Nora", "Lena", "Emma", "Elena", "Marta", "Iris", "Ruth", "Sara", "Paula", "Julia" },
    Pic { "background", w = "fill", h = "fill" },
    Figure { "hero", h = 1580, anchor = "top", dy = 50 },
    Card { "modal", anchor = "bottom", dy = -64, motion = { kind = "moveBy", side = "up", distance = 72, seconds = .26 },
        Heading { textKey = "TXT_YOUR_NAME" },
        Field { "inputField", max_length = 20, hintKey = "TXT_NAME_HINT" },
        Button { "confirm", textKey = "TXT_THATS_MY_NAME" } } }
