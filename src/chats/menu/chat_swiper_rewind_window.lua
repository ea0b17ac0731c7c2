-- Shown after the last card. The main button shows the passed characters again or, if there are none, opens the chats.
return Window { fill = "page", Skyline(), ChatsHead { textKey = "TXT_WHO_WRITES_TO_YOU" },
    PileOfCards(
        Card { anchor = "top", dy = 26, w = 888, h = 1330, edge_h = 12, gap = 24, align = "center", justify = "center",
            Icon { src = "cards", size = 460, loop = { kind = "turn", from = -3, to = 3, seconds = 1.6, swing = true } }, Space(12),
            Text { style = "heading", textKey = "TXT_THAT_WAS_EVERYBODY" },
            Text { "descriptionText", style = "text", w = 700, text_align = "center" },
            Space(40), Button { "rewindButton", hotkey = "enter" },
            Button { "onGoToLibraryButton", style = "quiet", textKey = "TXT_TO_THE_BOOKS" } }),
    ChatsTabBar { "tabs", on = 2 } }
