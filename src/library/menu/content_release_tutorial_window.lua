-- The window blocks the library from the start; its content fades in when the library has stopped scrolling.
return Window { blocks = true,
    Box { "sectionOffset", w = "fill", h = 796, anchor = "bottom" },  -- the row stops at its upper edge
    Stack { "canvasGroup", active = false, w = "fill", h = "fill", motion = { kind = "fade", seconds = .5, starts = "shown" },
        Column { safeArea = false, w = "fill", h = "fill", Box { w = "fill", grow = 1, fill = "veil .72" }, Box { "lit", w = "fill" },
            Box { safeArea = "bottom", w = "fill", h = 788, fill = "veil .72" } },
        Pic { "hand", src = "ui/hand", abs = true, w = 232, h = 336, fit = "contain", anchor = "bottom left", dx = 456, dy = -624, turn = -9,
            loop = { kind = "rect", from = { 0, 0, 232, 336 }, to = { -30, -55, 232, 336 }, seconds = .65, swing = true } },
        Card { anchor = "bottom", dy = -204,
            Row { w = "fill", Heading { textKey = "TXT_NEW_CHAPTERS_EVERY_WEEK", w = "fit", grow = 1 },
                Tappable { "closeButton", w = 120, h = 120, dy = -12, dx = 24,
                    Icon { src = "close", size = 56, anchor = "center" } } },
            Text { style = "text", w = "fill", textKey = "TXT_WE_RELEASE_NEW_BOOKS_EVERY_DAY" },
            Button { "goToNewReleasesButton", icon = "calendar", textKey = "TXT_SHOW_ME", dy = 8 } } } }
