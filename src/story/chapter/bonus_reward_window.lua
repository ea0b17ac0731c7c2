return Lamplight {
    given = Column { w = "fill", px = 48, gap = 126, anchor = "bottom", align = "center",
        Pic { src = "interface/diamonds_1", w = 480, h = 430, fit = "contain", fy = 1 },
        Text { "amountRewardLabel", style = "heading", w = "fill", text_align = "center" } },
    Column { w = "fill", px = 48, pb = 64, gap = 24, anchor = "bottom",
        Button { "watchButton", icon = "advertisement", textKey = "TXT_WATCH_AD", hotkey = "enter" },
        Button { "closeButton", style = "ghost", textKey = "TXT_NO_THANKS" } } }
