-- With answers below it, a text box is only as high as its text.
local function box(name)
    return { name, active = false, anchor = "bottom", line = { min_h = 360 }, choice = { min_h = 0 } }
end
local function note(name, icon)
    return Toast { name, icon = icon, active = false, h = "fit", min_h = 112, max_w = 984, py = 22,
        motion = { kind = "fade", starts = "shown" } }
end

return Window {
    Box { "tapArea", w = "fill", h = "fill", blocks = true },
    Column { "floatingButtons", anchor = "right", dy = -164, gap = 20, align = "end" },
    Row { anchor = "top right", px = 48, pt = 40, Wallet { "diamondsBadge", active = false, diamonds = "0" } },
    Stack { "shake", w = "fill", anchor = "bottom", motion = { kind = "shake", seconds = .4 },
        Column { "textAndAnswers", w = "fill", px = 48, pb = 64, gap = 22,
            Column { w = "fill", gap = 16, pb = 28, align = "end",
                note("remBadge", "heart_full"), note("motivationBadge", "diamond") },
            Stack { "say", w = "fill", blocks = false,
                Speech(box "speech"), Thought(box "thought"),
                Narrator { "narrator", active = false, anchor = "bottom", hasNext = true } },
            Column { "menu", w = "fill", gap = 22, active = false,
                Box { "veil", abs = true, anchor = "bottom", dy = 264, w = 1440, h = 2800, fill = "veil .5", opacity = 0, blocks = false },
                Row { "timer", w = "fill", active = false, blocks = false, px = 36, py = 20, radius = 36, fill = "page", Countdown {} },
                AnswerPlace { "0" }, AnswerPlace { "1" }, AnswerPlace { "2" }, AnswerPlace { "3" } } } } }
