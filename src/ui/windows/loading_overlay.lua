-- Blocks touches at once, but becomes visible only if the answer takes longer.
return Window { dim = .6, order = 20000, blocks = true, motion = { kind = "fade", seconds = .15, delay = .3, starts = "shown" },
    Box { anchor = "center", w = 216, h = 216, radius = 60, fill = "page_card", edge = "page_edge", edge_h = 10,
        Icon { src = "hourglass", size = 112, anchor = "center", dy = -5,
            loop = { kind = "turn", from = 0, to = 180, seconds = .7, pause = .5 } } },
    Card { "wayOut", active = false, anchor = "bottom", dy = -64, Text { style = "text", textKey = "TXT_NO_ANSWER_YET", w = "fill" },
        Button { "leave", textKey = "TXT_GO_ON_WITHOUT", hotkey = "escape" } } }
