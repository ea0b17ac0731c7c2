-- The stamp and the reward of each of its goals. The states of a goal are the values of MilestoneRewardStatus.
local looks = {
    Incomplete = { fill = "inlay", color = "text" }, CompletedNotCollected = { fill = "lamp", color = "on_lamp" },
    Collected = { fill = "inlay", color = "text" },
}
local function reward(own)
    return Column(with_states(looks, "Incomplete", { own[1], template = true, w = "fill", h = "fill", radius = 32, align = "center",
        justify = "between", px = 12, py = 24, gap = 6,
        Text { "goalText", style = "small", weight = 600, text_align = "center" },
        Prize { "prize", size = 60, style = "section" },
        Icon(shown_in("Collected", looks, "Incomplete", { "checkmark", src = "check", size = 56, abs = true, anchor = "top right", dx = 12, dy = -26 })) }))
end
return Window { dim = .4, blur = 9,
    Row { pl = 48, pt = 40, Round { "closeButton", icon = "close", hotkey = "escape" } },
    Column { anchor = "bottom", dy = -64, gap = 88, align = "center",
        Stamp { "achievementView", turn = -3, scale = 1.3 },
        Card { gap = 36,
            Row { w = "fill", gap = 24, Progress { "progressBar", grow = 1 },
                Text { "progressText", style = "strong" } },
            Grid { "rewardsContainer", w = "fill", columns = 3, gap = 20, reward { "achievementRewardItem" } },
            Button(with_states({ collect = { fill = "red", edge = "red_edge", pressed = "red_pressed", color = "on_red" },
                close = { fill = "inlay", edge = "edge", pressed = "line", color = "text" } }, "collect",
                { "claimButton", hotkey = "enter" })) } } }
