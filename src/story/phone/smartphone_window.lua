local function answer(name) return AnswerPlace { name, piece = PhoneAnswer } end

return Window { dim = .6, blur = 12,
    Phone {
        Stack { w = "fill", grow = 1,
            Box { "second", w = "fill", h = "fill", fill = "thought", opacity = 0, blocks = false },
            Scroll { "chat", w = "fill", h = "fill", hotkey = "space",
                Column { "messages", w = "fill", px = 32, pt = 28, pb = 84, line = { pb = 84 }, gap = 20, justify = "end",
                    Bubble { "message", template = true } } },
            Pic { "next", src = "ui/next", w = 44, h = 32, anchor = "bottom", dy = -28, visible = false },
            Column { "choices", active = false, w = "fill", anchor = "bottom", px = 32, pt = 28, pb = 40, gap = 18, fill = "inlay",
                Box { "veil", abs = true, anchor = "bottom", dy = 40, w = 1080, h = 2520, fill = "veil .5", opacity = 0, blocks = false },
                Text { "motivation", style = "small", color = "text2", w = "fill", active = false },
                answer "0", answer "1", answer "2", answer "3" } } } }
