-- The story’s answer area while the authors hold out their hat. It goes on after either answer.
return Window {
    Row { anchor = "top right", px = 48, pt = 40, Wallet { "diamondsBadge", diamonds = "340" } },
    Column { w = "fill", px = 48, pb = 64, gap = 22, anchor = "bottom",
        Narrator { "narrator", text = "Twenty to ten. Mia, who never forgets a word, looks down into the box." },
        Column { "buttonGroup", w = "fill", gap = 22,
            Answer { "supportUs", text = "Support the authors", cost = { "diamond", "25" } },
            Answer { "skip", text = "Perhaps later" } } } }
