return Window { dim = .4, blur = 9, follow = { rule = "staysInFront" },
    Card { anchor = "bottom", dy = -64,
        Row { w = "fill", align = "start", Heading { textKey = "TXT_NEW_ART", w = "fit", grow = 1 },
            Tappable { "closeButton", w = 120, h = 120, dx = 24, dy = -24, Icon { src = "close", size = 56, anchor = "center" } } },
        Text { "descriptionText", style = "text", w = "fill" },
        Button { "collectRewardButton", icon = "diamond", dy = 8 } } }
