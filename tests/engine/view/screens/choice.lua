-- The real layout of a story at a choice.
local figures, samples = Layout "figures", Layout "samples"
local shown, answer = { active = true }, samples.answer
return Window { Scene { place = "cafe", figure = figures.noah "default" },
    samples.fill(Layout "dialog_system", { diamondsBadge = shown, diamonds = "340", menu = shown,
        narrator = { { active = true, text = "Noah lays an old key on the table.", next = { active = false } } },
        ["0"] = answer("free", "“Where did you find it?”"), ["1"] = answer("paid", "Take the key, and his hand", "15"),
        ["2"] = answer("rewarded", "“That is not mine.”", "Ad") }),
    Layout "top_panel_dialog" }
