-- A wall calendar. The states of days and goals are the values of MonthlyCheckinDayState.
local looks = {
    Future = { fill = "inlay", edge = "none", color = "text", opacity = 1 },
    Missed = { fill = "none", edge = "none", color = "text", opacity = .5 },
    Activated = { fill = "none", edge = "none", color = "text", opacity = .5 },
    Active = { fill = "lamp", edge = "lamp_edge", color = "on_lamp", opacity = 1 },
}
local function day(own)
    local function only(where, piece) return shown_in(where, looks, "Future", piece) end
    return Column(with_states(looks, "Future", { own[1], template = true, w = 122, h = 152, radius = 24, edge_h = 8, align = "center", pt = 10,
        Text { "dayNumText", style = "strong", size = 34, line = 38 },
        Column(only("Future Missed Active", { "prize", align = "center", Icon { size = 54 },
            Text(only("Future Active", { style = "strong", size = 32, line = 40 })) })),
        Text(only("Missed", { "missText", style = "small", size = 32, line = 40, textKey = "TXT_CHECKIN_MISSED" })),
        Icon(only("Activated", { "checkmark", src = "check", size = 68, dy = 6 })) }))
end

local goal_looks = { Future = { border = "none", opacity = 1 }, Active = { border = "teal", opacity = 1 },
    Activated = { border = "none", opacity = .5 } }
local function goal(own)
    return Row(with_states(goal_looks, "Future", { own[1], template = true, w = 209, h = 116, radius = 28, pl = 16, gap = 10, fill = "inlay",
        border_w = 6,
        Icon { size = 50 },
        Column { Text { style = "strong", size = 36, line = 44 },
            Text { "dayText", style = "small", size = 32, line = 38, color = "text2" } },
        Icon(shown_in("Activated", goal_looks, "Future", { "checkmark", src = "check", size = 48, abs = true, anchor = "top right", dx = -8, dy = 6 })) }))
end
local function rings(x)
    local pair = { abs = true, anchor = "top", dx = x, dy = 170, gap = 18 }
    for i = 1, 2 do pair[i] = Box { w = 22, h = 70, radius = 11, fill = "#c9a893", edge = "#8a6a6a", edge_h = 8 } end
    return Row(pair)
end

return Window { fill = "page", Skyline(),
    Scroll { "scrollRect", w = "fill", h = "fill", Stack { "contentRect", w = "fill", px = 48, pt = 196, pb = 232,
        Column { w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, clip = true,
            Pic { src = "places/park_river", view = "310 645 1020 301", w = "fill", h = 290 },
            Column { w = "fill", px = 36, pt = 20, pb = 46, gap = 22,
                Row { w = "fill", justify = "between", Text { "durationText", style = "heading" },
                    Text { "currentDayText", color = "text2", dy = 6 } },
                Row { w = "fill", gap = 24, Progress { "progressBar", grow = 1 },
                    Text { "goalsProgressText", style = "strong" } },
                Grid { "goals", w = "fill", columns = 4, gap = { 25, 12 }, goal { "goal" } },
                Grid { "items", w = "fill", columns = 7, gap = { 9, 8 }, day { "item" } } } },
        rings(-250), rings(250) } },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "closeButton", icon = "back", hotkey = "escape" }, Wallet { "wallet", owned = true, diamonds = "", tickets = "" } },
    Stack { w = "fill", px = 48, pb = 64, anchor = "bottom",
        Button { "claimButton", hotkey = "enter" },
        Row { "recoverContainer", w = "fill", gap = 20, active = false,
            Button { "recoverButton", type = "strong", textKey = "TXT_CHECKIN_RECOVER", cost = { "diamond", "" }, grow = 3,
                h = "fit", min_h = 144 },
            Button { "freeRecoverButton", style = "page", type = "strong", textKey = "TXT_CHECKIN_FREE", grow = 2,
                h = "fit", min_h = 144 } } } }
