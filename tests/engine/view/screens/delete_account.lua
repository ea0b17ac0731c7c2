local function line(icon, text)
    return Row { w = "fill", gap = 28, align = "start", Icon { src = icon, size = 60 }, Text { text = text, grow = 1 } }
end
return Window { fill = "page", Skyline(), motion = { kind = "fade", starts = "shown" },
    Scroll { w = "fill", h = "fill", px = 48, pt = 40, pb = 64, gap = 28,
        Row { w = "fill", h = 104, Text { style = "heading", text = "Delete your account" } },
        Column { w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, p = 40, gap = 28,
            line("delete", "Gone for good: your place in every book, your looks and names, your diamonds, tickets "
                .. "and all you have bought."),
            line("vibration", "What lies on this device stays until you remove the game."),
            line("crown", "A membership doesn’t end with it. End that first, under “You”."),
            LetterField { "emailInputField", label = "Your e-mail address", weight = 600, text = "ann@example.org",
                error = { "emailErrorText", "An address looks like this: ann@example.org" } },
            LetterField { "messageInputField", label = "What made you decide?", multiline = true, h = 196,
                hint = "Ten letters at least",
                text = "I have read all the books, and I’m moving to an island without a ferry.",
                error = { "messageErrorText", "Ten letters at least, please" } },
            SentAlong { folded = true, { "Your number", "7F3K-22QD" }, { "Shop number", "none" }, { "Game", "Quenvel 1.0" },
                { "Device", "Linux, desktop" },
                { "Spent so far", "€12" } },
            LetterFate { here = "Nobody answers yet: your request stays on this device, and nothing is deleted.",
                out = "We delete by hand, and write to you when it is done." },
            EvenAnswers { { "goBackButton", text = "Keep my account", hotkey = "escape" },
                { "submitButton", text = "Ask for the deletion" } } } } }
