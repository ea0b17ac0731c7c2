-- A house with a window for each day. The windows belong to the picture, so the dark variant has the same colors.
-- States of a day: waiting, today, taken.
local looks = {
    waiting = { fill = "#fbf2e1", edge = "#d8bfa8", color = "#14222f" },
    today = { fill = "#ffc978", edge = "#c98a4b", color = "#3a1f1a" },
    taken = { fill = "#4a3048", edge = "#33203a", color = "#c3b8ad" },
}
-- A tick replaces a collected reward. The amount is hidden, too: it doubles when the player joins the Club.
local full, gone = { opacity = 1 }, { opacity = 0 }
local reward_looks = { waiting = full, today = full, taken = gone }
local function tick(place) return Icon(shown_in("taken", looks, "waiting", with({ "completedIcon", src = "check", dark = true, size = 84, abs = true }, place))) end

local function day(name)
    local function reward(place)
        return Column(with_states(reward_looks, "waiting",
            { place, align = "center", Icon { size = 80, h = 88 }, Text { style = "label" } }))
    end
    return Column(with_states(looks, "waiting", { name, w = 250, h = 264, radius = 20, edge_h = 16, clip = true,
        align = "center", justify = "end", pb = 12, gap = 2, Text { "dayText", style = "caps" },
        Row { gap = 20, reward "first", reward "second" },
        Pic { src = "ui/curtains", abs = true, w = 250, h = 120 }, tick { anchor = "center", dy = 10 } }))
end
local function shop_window(name)
    return Row(with_states(looks, "waiting", { name, w = 556, h = 238, radius = 16, edge_h = 0, justify = "center", gap = 36,
        Icon { src = "chest_large", size = 212 },
        Column { gap = 4, Text { "dayText", style = "caps" },
            Column { gap = 2, Prize { "first", size = 62, style = "section" }, Prize { "second", size = 62, style = "section" } } }, tick { anchor = "right", dx = -20 } }))
end

return Window { fill = "page", Pic { src = "ui/house", w = "fill", h = "fill", fy = .71 },
    Row { w = "fill", px = 48, pt = 40, gap = 32, Round { "closeButton", icon = "close", hotkey = "escape" },
        Column { grow = 1, Text { style = "heading", textKey = "TXT_WEEK_TITLE" },
            Text { style = "small", textKey = "TXT_WEEK_INFO", color = "on_page2" } } },
    Column { w = "fill", h = "fill", pt = 160, pb = 208, Box { grow = 414 },
        Stack { "items", h = 988, dx = 114,
            Grid { columns = 3, w = 802, gap = { 26, 70 }, day "1", day "2", day "3", day "4", day "5", day "6" },
            Stack { dx = 18, dy = 750, shop_window "7" } },
        Box { grow = 150 } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", Button { "collect", hotkey = "enter" } } }
