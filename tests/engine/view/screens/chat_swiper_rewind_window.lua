-- Nobody is left in the pile. When nobody can come by again, the main button leads to the chats.
local function sheet(own) return Box(with({ anchor = "top", w = 866, h = 1330, radius = 52, edge = "edge", edge_h = 12 }, own)) end
return Window { fill = "page", Skyline(),
    sheet { dy = 196, fill = "line", turn = 3.2 }, sheet { dy = 188, fill = "inlay", turn = -2.2 },
    Card { anchor = "top", dy = 176, w = 888, h = 1330, edge_h = 12, gap = 24, align = "center", justify = "center",
        Icon { src = "cards", size = 460, loop = { kind = "turn", from = -3, to = 3, seconds = 1.6, swing = true } }, Space(12),
        Text { style = "heading", text = "That was everybody" },
        Text { "descriptionText", style = "text", w = 700, text_align = "center",
            text = "Those you passed are happy to come by once more." },
        Space(40), Button { "rewindButton", text = "See them again", hotkey = "enter" },
        Button { "onGoToLibraryButton", style = "quiet", text = "To the books" } },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Text { style = "heading", text = "Who writes to you?" },
        Tappable { "diamondsBadge", Wallet { diamonds = "340" } } },
    ChatsTabBar { on = 2 } }
