return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Row { w = "fill", gap = 32,
            Icon { src = "wifi_off", size = 104 },
            Heading { textKey = "TXT_OFFLINE", w = "fit", grow = 1 } },
        Text { "messageText", style = "text", w = "fill" } } }
