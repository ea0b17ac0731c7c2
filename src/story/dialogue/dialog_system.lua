local function place(name)
    return AnswerPlace { name }
end
local function box(name) return { name, active = false, anchor = "bottom", blocks = false,
    line = { min_h = 360 }, choice = { min_h = 240 } } end

return Window {
    Box { "tapArea", w = "fill", h = "fill", blocks = true, hotkey = "space" },
    Column { "floatingButtons", anchor = "top right", dy = 744, gap = 20, align = "end" },
    Row { anchor = "top right", px = 48, pt = 40, gap = 20, Wallet { "diamondsBadge", active = false, diamonds = "0" } },
    Column { "shake", w = "fill", px = 48, pb = 64, gap = 22, anchor = "bottom", motion = { kind = "shake", seconds = .4 },
        Toast { "remBadge", icon = "heart_full", active = false },
        Toast { "motivationBadge", icon = "diamond", active = false },
        Stack { "say", w = "fill", blocks = false, Speech(box "speech"), Thought(box "thought"), Narrator { "narrator", active = false, anchor = "bottom" } },
        Column { "menu", w = "fill", gap = 22, active = false,
            Box { "timer", w = "fill", active = false, px = 36, py = 20, radius = 36, fill = "page", flow = "row", Countdown {} },
            place "0", place "1", place "2", place "3" } } }
