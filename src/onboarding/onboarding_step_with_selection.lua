-- A question with options to choose from, or with a text field.
return Window { "stepWithSelection",
    StepGround(370, 730),
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        StepQuestion(),
        Column { "holder", w = "fill", gap = 18,
            StepOption { "option", w = "fill", min_h = 132, px = 44, py = 16, gap = 24,
                Text { style = "answer", grow = 1 },
                Icon { src = "check", dark = true, size = 56, active = false, on = { active = true }, off = { active = false } } } },
        Column { "openResponse", w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, shadow = paper_shadow,
            px = 36, pt = 36, pb = 46, active = false, Field { "inputField", hintKey = "TXT_YOUR_NAME", max_length = 20 } },
        Stack { w = "fill", h = 144, PolicyBlock {},
            Button { "confirmButton", textKey = "TXT_MY_ANSWER", active = false, hotkey = "enter",
                motion = { kind = "fade" } } } } }
