-- One set of challenges, with its title and the remaining time.
return ChallengesPage({ on = "challengesButton" }, {
    Column { "challengesView", w = "fill", gap = 28,
        Row { w = "fill", radius = 44, fill = "page_card", pl = 44, pr = 40, py = 28, gap = 24,
            Column { grow = 1, gap = 10, Text { "titleText", style = "heading", w = "fill" },
                Row { "timer", active = false, gap = 14, Icon { src = "clock", size = 48, dark = true },
                    Text { "timerText", countdown = { adaptive = true }, color = "on_page2" } } },
            Icon { src = "chest_middle", size = 260 } },
        Column { "challengesHolder", w = "fill", gap = 20, ChallengeView { "challengeView", template = true } } } })
