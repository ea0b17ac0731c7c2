-- The window holds the library still from the first moment on; what lies on it fades in once the row has come to rest.
return Window { blocks = true,
    Box { "sectionOffset", w = "fill", h = 752, anchor = "bottom" },  -- on whose upper edge the row rests
    Stack { "canvasGroup", w = "fill", h = "fill", motion = { kind = "fade", seconds = .5, starts = "shown" },
        Box { w = "fill", h = 552, fill = "veil .72" }, Box { w = "fill", h = 744, anchor = "bottom", fill = "veil .72" },
        Pic { "hand", src = "ui/hand", w = 232, h = 336, fit = "contain", dx = 776, dy = 1004, turn = -9,
            loop = { kind = "moveBy", side = "up", distance = 55, seconds = .65, swing = true } },
        Card { anchor = "bottom", dy = -204,
            Row { w = "fill", Heading { text = "New chapters every week", w = "fit", grow = 1 },
                Tappable { "closeButton", w = 120, h = 120, dy = -12, dx = 24,
                    Icon { src = "close", size = 56, anchor = "center" } } },
            Text { style = "text", w = "fill", text = "These books come out chapter by chapter. The calendar tells you when." },
            Button { "goToNewReleasesButton", icon = "calendar", text = "Show me", dy = 8 } } } }
