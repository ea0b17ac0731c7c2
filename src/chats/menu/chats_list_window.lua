-- A chat with a new message has the color of paper, the others have the color of the page.
local function looks(new, read, piece) return with_states({ new = new, read = read }, "read", piece) end
local preview = Tappable(looks({ fill = "paper", edge = "edge", color = "text" },
    { fill = "page_card", edge = "page_edge", color = "on_page" }, { "chatWithHeroPreview", template = true, flow = "row", w = "fill",
        h = 204, radius = 44, edge_h = 10, pl = 28, pr = 36, gap = 28, press = true,
        Stack { w = 144, h = 144, Face { "avatar", size = 144, view = "0 0 360 360" },
            Box(looks({ border = "paper" }, { border = "page_card" }, { "onlineIcon", w = 40, h = 40, radius = 20, fill = "#6fbdb2",
                border_w = 7, anchor = "bottom right" })) },
        Column { grow = 1, gap = 2, Text { "nameText", style = "section", lines = 1 },
            Text(looks({ color = "text", weight = 700 }, { color = "on_page2", weight = 500 }, { "messageText", w = "fill", lines = 1 })) },
        Badge(looks({ active = true }, { active = false }, { "newMessageIcon", textKey = "TXT_NEW" })) }))

return Window { fill = "page", Skyline(),
    Scroll { w = "fill", h = "fill", Column { w = "fill", px = 48, pt = 184, pb = 220, gap = 22,
        Column { "chatsContainer", w = "fill", gap = 22, preview },
        Column { "morePeople", w = "fill", pt = 56, gap = 12, align = "center", Icon { src = "cards", size = 220 },
            Text { textKey = "TXT_SOMEBODY_WAITS", w = "fill", text_align = "center", color = "on_page2" } } } },
    ChatsHead { textKey = "TXT_CHATS" },
    ChatsTabBar { "tabs", on = 3 } }
