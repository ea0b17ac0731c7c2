-- Three notes on one place, above the answers that they are about.
local function panel(own)
    return Column(with({ w = "fill", gap = 10, motion = { kind = "fade", seconds = .26, showFirst = true },
        Text { style = "caps", text = take(own, "number"), color = "text2" }, Heading { text = take(own, "title") },
        Text { take(own, "textName"), style = "text", text = take(own, "text"), w = "fill", dy = 14 } }, own))
end
return Window {
    Box { w = "fill", h = 1190, fill = "veil .55" }, Box { w = "fill", h = "fill", blocks = true },
    Column { w = "fill", h = 1176, px = 48, justify = "end",
        Card { gap = 40,
            Stack { w = "fill",
                panel { "firstPanel", active = false, number = "1 OF 3", title = "Now you decide",
                    text = "What you answer stays with you, and so does what comes of it." },
                panel { "secondPanel", number = "2 OF 3", title = "Some answers cost diamonds",
                    text = "They lead where the others don’t. One answer is always free." },
                panel { "thirdPanel", active = false, number = "3 OF 3", title = "These are for you", textName = "thirdPanelText",
                    text = "30 diamonds for answers that matter. Every book can be read to its end without them.",
                    Pic { src = "interface/diamonds_3", w = 300, h = 270, fit = "contain", abs = true, anchor = "top right", dx = 20,
                        dy = -176, motion = { kind = "dropIn", seconds = .4, starts = "shown" } } } },
            Button { "button", text = "I see", hotkey = "enter" } } },
    Pic { "hand", src = "ui/hand", w = 160, h = 232, fit = "contain", dx = 640, dy = 1590 } }
