-- Up to three rewards share one row, more are split into two.
return Lamplight {
    given = Column { w = "fill", px = 48, gap = 12, anchor = "bottom",
        Grid { "positions", w = "fill", gap = 24,
            Column { "item", template = true, w = "fill", align = "center", gap = 18,
                Pic { w = "fill", h = 430, fit = "contain", fy = 1 },
                Text { style = "title", textGroup = "amounts", text_align = "center" } } },
        Text { "header", style = "heading", w = "fill", text_align = "center" } },
    Column { "buttons", w = "fill", px = 48, pb = 64, gap = 24, anchor = "bottom",
        Button { "collect", textKey = "TXT_COLLECT", hotkey = "enter" },
        Button { "adButton", active = false, icon = "advertisement", textKey = "TXT_REWARD_AGAIN",
            Prize { "again", size = 56, style = "label" } },
        Button { "continueButton", active = false, style = "ghost", textKey = "TXT_REWARD_ENOUGH" } } }
