-- Who has written is paper, the others are part of the page.
local function preview(own)
    local function looks(new, read, piece) return with_states({ new = new, read = read }, own.is_new and "new" or "read", piece) end
    return Tappable(looks({ fill = "paper", edge = "edge", color = "text" }, { fill = "page_card", edge = "page_edge", color = "on_page" }, {
        own[1], template = own.template, flow = "row", w = "fill", h = 204, radius = 44, edge_h = 10, pl = 28, pr = 36, gap = 28, press = true,
        Stack { w = 144, h = 144, Face { "avatar", src = own.face, size = 144, view = "0 0 360 360" },
            Box(looks({ border = "paper" }, { border = "page_card" }, { "onlineIcon", w = 40, h = 40, radius = 20, fill = "#6fbdb2",
                border_w = 7, anchor = "bottom right", active = own.online or false })) },
        Column { grow = 1, gap = 2, Text { "nameText", style = "section", text = own.name, lines = 1 },
            Text(looks({ color = "text", weight = 700 }, { color = "on_page2", weight = 500 }, { "messageText", text = own.text,
                w = "fill", lines = 1 })) },
        Badge(looks({ active = true }, { active = false }, { "newMessageIcon", text = "NEW" })) }))
end
local samples = {
    preview { face = "mia/mia_avatar", name = "Mia", text = "It’s for you, Ann.", is_new = true, online = true },
    preview { face = "noah/noah_avatar", name = "Noah", text = "Awake, Ann?", is_new = true, online = true },
    preview { face = "adam/adam_avatar", name = "Adam", text = "It’s a very slow soup.", online = true },
    preview { face = "leo/leo_avatar", name = "Leo", text = "Merry evening! That one really was the phone." },
}
return Window { fill = "page", Skyline(),
    Scroll { w = "fill", h = "fill", Column { w = "fill", px = 48, pt = 184, pb = 220, gap = 22,
        Column { "chatsContainer", w = "fill", gap = 22, preview { "chatWithHeroPreview", template = true }, table.unpack(samples) },
        Column { w = "fill", pt = 56, gap = 12, align = "center", Icon { src = "cards", size = 220 },
            Text { text = "More people are waiting under Explore.", color = "on_page2" } } } },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Text { style = "heading", text = "Chats" },
        Tappable { "diamondsBadge", Wallet { diamonds = "340" } } },
    ChatsTabBar { on = 3 } }
