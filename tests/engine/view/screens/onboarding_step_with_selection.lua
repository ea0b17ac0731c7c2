-- A question: options of which one or several can be chosen, or a field.
local function option(own)
    local on, off = { fill = "deep", edge = "deep_edge", color = "on_deep" }, { fill = "paper", edge = "edge", color = "text" }
    return Tab(with({ flow = "row", w = "fill", min_h = 132, radius = 36, edge_h = 10, px = 44, py = 16, gap = 24,
        shadow = answer_shadow, on = on, off = off, usable = { opacity = 1 }, unusable = { opacity = .6 },
        Text { "label", style = "answer", text = take(own, "text"), grow = 1 },
        Icon { src = "check", dark = true, size = 56, active = own.is_on or false, on = { active = true }, off = { active = false } } }, own))
end
return Stack { "stepWithSelection", w = "fill", h = "fill", color = "on_page",
    Box { "background", w = "fill", h = 1100, anchor = "bottom", fill = "page 0", fill2 = "page" },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 24,
        Speech { "dialog", speaker = "Librarian", text = "Whom would you like to meet?", goesOn = false, min_h = 0, pb = 44,
            motion = { kind = "scale", from = 0, to = 1, seconds = .3 } },
        Column { "holder", w = "fill", gap = 18, option { "option", template = true },
            option { text = "A woman" }, option { text = "A man" }, option { text = "Whoever comes along", is_on = true },
            option { text = "I’d rather not say" } },
        Column { "openResponse", w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, shadow = paper_shadow,
            px = 36, pt = 36, pb = 46, active = false, Field { "inputField", hint = "Your name", max_length = 20 } },
        Stack { w = "fill", h = 144,
            PolicyBlock { active = false },
            Button { "confirmButton", text = "That’s my answer", motion = { kind = "fade", showFirst = true }, hotkey = "enter" } } } }
