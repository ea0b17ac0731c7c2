return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { "title", text = "Leave Mia on the bench?" },
        Text { "message", style = "text", w = "fill",
            text = "Your place in the chapter is kept. She will still be there when you come back." },
        Row { w = "fill", gap = 24, dy = 8,
            Button { "close", style = "quiet", text = "Leave", grow = 2, hotkey = "escape" },
            Button { "confirm", text = "Keep reading", grow = 3, hotkey = "enter" } } } }
