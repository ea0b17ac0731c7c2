local states = { offline = {}, noAnswer = {} }

return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Row { w = "fill", gap = 32,
            Icon(shown_in("offline", states, "offline", { src = "wifi_off", size = 104 })),
            Icon(shown_in("noAnswer", states, "offline", { src = "hourglass", size = 104 })),
            Heading { "headerText", w = "fit", grow = 1 } },
        Text { "messageText", style = "text", w = "fill" },
        Button { "closeButton", style = "quiet", textKey = "TXT_CLOSE", dy = 8, active = false } } }
