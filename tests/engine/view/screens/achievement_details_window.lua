-- The stamp, and what each of its goals brings. Looks of a goal are called like MilestoneRewardStatus.
local looks = {
    Incomplete = { fill = "inlay", color = "text", opacity = .5 }, CompletedNotCollected = { fill = "lamp", color = "on_lamp", opacity = 1 },
    Collected = { fill = "inlay", color = "text", opacity = 1 },
}
local function reward(own)
    local status = own.status or "Incomplete"
    return Column(with_states(looks, status, { own[1], template = own.template, grow = 1, radius = 32, align = "center", py = 24, gap = 6,
        Text { "goalText", style = "small", weight = 600, text = own.goal },
        Row { gap = 12, Icon { "heartIcon", src = "diamond", size = 60, active = not own.key },
            Icon { "keyIcon", src = "ticket", size = 60, active = own.key or false },
            Text { "rewardAmount", style = "section", text = own.amount } },
        Icon(shown_in("Collected", looks, status, { "checkmark", src = "check", size = 56, abs = true, anchor = "top right", dx = 8, dy = -14 })) }))
end
return Window { dim = .4, blur = 9,
    Row { pl = 48, pt = 40, Round { "closeButton", icon = "close", hotkey = "escape" } },
    Column { anchor = "bottom", dy = -64, gap = 88, align = "center",
        Stamp { "achievementView", text = "Choose 25 answers for diamonds", turn = -3, scale = 1.3 },
        Card { gap = 36,
            Row { w = "fill", gap = 24, Progress { "progressBar", grow = 1, filled = 12 / 25 },
                Text { "progressText", style = "strong", text = "12/25" } },
            Row { "rewardsContainer", w = "fill", gap = 20, reward { "achievementRewardItem", template = true },
                reward { goal = "3 answers", amount = "5", status = "Collected" },
                reward { goal = "10 answers", amount = "10", status = "CompletedNotCollected" },
                reward { goal = "25 answers", amount = "3", key = true } },
            Button(with_states({ collect = { fill = "red", edge = "red_edge", pressed = "red_pressed", color = "on_red" },
                close = { fill = "inlay", edge = "edge", pressed = "line", color = "text" } }, "collect",
                { "claimButton", text = "Take 10 diamonds", hotkey = "enter" })) } } }
