-- A wall calendar. The looks of a day and of a goal are called like their MonthlyCheckinDayState.
local looks = {
    Future = { fill = "inlay", edge = "none", color = "text", opacity = 1 },
    Missed = { fill = "none", edge = "none", color = "text", opacity = .5 },
    Activated = { fill = "none", edge = "none", color = "text", opacity = .5 },
    Active = { fill = "lamp", edge = "lamp_edge", color = "on_lamp", opacity = 1 },
}
local function day(own)
    local state = own.state or "Future"
    local function only(where, piece) return shown_in(where, looks, state, piece) end
    return Column(with_states(looks, state, { own[1], template = own.template, w = 122, h = 152, radius = 24, edge_h = 8, align = "center", pt = 10,
        Text { "dayNumText", style = "strong", size = 34, line = 38, text = own.number },
        Stack(only("Future Missed Active", { Icon { "heartIcon", src = "diamond", size = 54, active = not own.ticket },
            Icon { "keyIcon", src = "ticket", size = 54, active = own.ticket or false } })),
        Text(only("Future Active", { "amountText", style = "strong", size = 36, line = 40, text = own.amount })),
        Text(only("Missed", { "missText", style = "small", size = 32, line = 40, text = "missed" })),
        Icon(only("Activated", { "checkmark", src = "check", size = 68, dy = 6 })) }))
end

local goal_looks = { Future = { border = "none", opacity = .5 }, Active = { border = "teal", opacity = 1 },
    Activated = { border = "none", opacity = .5 } }
local function goal(own)
    local state = own.state or "Future"
    return Row(with_states(goal_looks, state, { own[1], template = own.template, w = 209, h = 116, radius = 28, pl = 16, gap = 10, fill = "inlay",
        border_w = 6,
        Icon { "heartIcon", src = "diamond", size = 50, active = not own.ticket },
        Icon { "keyIcon", src = "ticket", size = 50, active = own.ticket or false },
        Column { Text { "amountText", style = "strong", line = 44, text = own.amount },
            Text { "dayText", style = "small", size = 32, line = 38, text = own.days, color = "text2" } },
        Icon(shown_in("Activated", goal_looks, state, { "checkmark", src = "check", size = 48, abs = true, anchor = "top right", dx = -8, dy = 6 })) }))
end
local function rings(x)
    local pair = { abs = true, anchor = "top", dx = x, dy = 170, gap = 18 }
    for i = 1, 2 do pair[i] = Box { w = 22, h = 70, radius = 11, fill = "#c9a893", edge = "#8a6a6a", edge_h = 8 } end
    return Row(pair)
end

-- Samples: the class makes days and goals from their templates.
local days = {}
for i = 1, 30 do
    days[i] = day { number = i, ticket = i % 5 == 0, amount = i % 5 == 0 and "x1" or "x" .. 3 + i // 8,
        state = i == 9 and "Active" or i > 9 and "Future" or i == 6 and "Missed" or "Activated" }
end
local goals = { goal { days = "7 days", amount = "x2", ticket = true, state = "Activated" },
    goal { days = "14 days", amount = "x10", state = "Active" }, goal { days = "21 days", amount = "x3", ticket = true },
    goal { days = "28 days", amount = "x25" } }

return Window { fill = "page", Skyline(),
    Scroll { "scrollRect", w = "fill", h = "fill", Stack { "contentRect", w = "fill", px = 48, pt = 196, pb = 232,
        Column { w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, clip = true,
            Pic { src = "places/park_river", view = "310 645 1020 301", w = "fill", h = 290 },
            Column { w = "fill", px = 36, pt = 20, pb = 46, gap = 22,
                Row { w = "fill", justify = "between", Text { "durationText", style = "heading", text = "September" },
                    Text { "currentDayText", text = "Day 9 of 30", color = "text2", dy = 6 } },
                Row { w = "fill", gap = 24, Progress { "progressBar", grow = 1, filled = 7 / 30 },
                    Text { "goalsProgressText", style = "strong", text = "7/30" } },
                Row { "goals", w = "fill", justify = "between", goal { "goal", template = true }, table.unpack(goals) },
                Grid { "items", w = "fill", columns = 7, gap = { 9, 8 }, day { "item", template = true }, table.unpack(days) } } },
        rings(-250), rings(250) } },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "closeButton", icon = "back" }, Wallet { diamonds = "340" } },
    Stack { w = "fill", px = 48, pb = 64, anchor = "bottom",
        Button { "claimButton", text = "Take today’s 4 diamonds", hotkey = "enter" },
        Row { "recoverContainer", w = "fill", gap = 20, active = false,
            Button { "recoverButton", type = "strong", text = "Take yesterday’s present", cost = { "diamond", "2" }, grow = 3,
                h = "fit", min_h = 144 },
            Button { "freeRecoverButton", style = "page", type = "strong", text = "Free for members", grow = 2,
                h = "fit", min_h = 144 } } } }
