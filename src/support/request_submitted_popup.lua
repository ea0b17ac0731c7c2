-- The result of sending a support request: `sent` or `notSent`.
return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64, pt = 250,
        Pic { src = "ui/letterbox", w = 460, h = 460, fit = "contain", abs = true, anchor = "top", dy = -236 },
        Column { "sent", w = "fill", gap = 28, Heading { textKey = "TXT_LETTER_SENT" },
            DestinationNote { style = "text", color = "text", here = "TXT_LETTER_SENT_STAYS", out = "TXT_ANSWER_BY_EMAIL" },
            Button { "okayButton", textKey = "TXT_GOOD", dy = 8, hotkey = "escape" } },
        Column { "notSent", w = "fill", gap = 28, Heading { textKey = "TXT_LETTER_NOT_SENT" },
            Text { style = "text", w = "fill", textKey = "TXT_LETTER_NOT_SENT_TEXT" },
            Row { w = "fill", gap = 24, dy = 8, Button { "closeButton", style = "quiet", textKey = "TXT_TO_THE_FORM", grow = 1 },
                Button { "sendAgainButton", textKey = "TXT_SEND_AGAIN", grow = 1 } } } } }
