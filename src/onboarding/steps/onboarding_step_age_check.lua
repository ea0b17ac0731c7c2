-- Asks for the player's age. Players who are too young are sent to the library.
return Window { "stepAgeCheck", active = false,
    Box { w = "fill", h = 900, anchor = "bottom", fill = "page 0", fill2 = "page" },
    Round { "backButton", icon = "back", dx = 48, dy = 40, hotkey = "escape" },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        StepQuestion(),
        Text { "goToMenuText", style = "text", w = "fill", textKey = "TXT_OTHER_SHELVES", active = false },
        Row { w = "fill", gap = 24, Button { "cancelButton", style = "quiet", textKey = "TXT_NOT_YET_18", grow = 2 },
            Button { "confirmButton", textKey = "TXT_I_AM_18", grow = 3, hotkey = "enter" } },
        Button { "menuButton", textKey = "TXT_TO_LIBRARY", active = false } } }
