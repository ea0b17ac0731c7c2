local function line(icon, key)
    return Row { w = "fill", gap = 28, align = "start", Icon { src = icon, size = 60 }, Text { textKey = key, grow = 1 } }
end
return Window { fill = "page", Skyline(), motion = { kind = "fade", starts = "shown" },
    Scroll { w = "fill", h = "fill", px = 48, pt = 40, pb = 64, gap = 28,
        Row { w = "fill", h = 104, Text { style = "heading", textKey = "TXT_DELETE_YOUR_ACCOUNT" } },
        Column { w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, p = 40, gap = 28,
            line("delete", "TXT_DELETION_GONE"),
            line("vibration", "TXT_DELETION_DEVICE"),
            line("crown", "TXT_DELETION_MEMBERSHIP"),
            LabelledField { "emailInputField", labelKey = "TXT_YOUR_EMAIL", weight = 600,
                error = { "emailErrorText", "TXT_EMAIL_EXAMPLE" } },
            LabelledField { "messageInputField", labelKey = "TXT_WHY_DELETE", multiline = true, h = 196,
                hintKey = "TXT_TEN_LETTERS_AT_LEAST", error = { "messageErrorText", "TXT_TEN_LETTERS_PLEASE" } },
            SentAlong { folded = true },
            DestinationNote { here = "TXT_DELETION_STAYS_HERE", out = "TXT_DELETION_GOES_OUT" },
            EvenAnswers { { "goBackButton", textKey = "TXT_KEEP_MY_ACCOUNT", hotkey = "escape" },
                { "submitButton", textKey = "TXT_ASK_FOR_DELETION" } } } } }
