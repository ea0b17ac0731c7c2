-- What became of a letter: `sent` or `notSent`.
return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64, pt = 250,
        Pic { src = "ui/letterbox", w = 460, h = 460, fit = "contain", abs = true, anchor = "top", dy = -236 },
        Column { "sent", w = "fill", gap = 28, Heading { text = "Your letter is in the box" },
            Text { "staysHere", style = "text", w = "fill", text = "It stays on this device. At our end, nobody answers letters yet." },
            Text { "goesOut", active = false, style = "text", w = "fill", text = "The answer comes by e-mail." },
            Button { "okayButton", text = "Good", dy = 8, hotkey = "escape" } },
        Column { "notSent", active = false, w = "fill", gap = 28, Heading { text = "The letter came back" },
            Text { style = "text", w = "fill",
                text = "It didn’t get through. What you wrote is still in the form, word for word." },
            Row { w = "fill", gap = 24, dy = 8, Button { "closeButton", style = "quiet", text = "To the form", grow = 1 },
                Button { "sendAgainButton", text = "Send again", grow = 1 } } } } }
