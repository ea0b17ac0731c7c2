-- The sample choice shows what a free choice looks like in a story.
return CrownCard {
    Column { w = "fill", gap = 4, align = "center",
        Text { "descriptionLabel", style = "heading", w = "fill", text_align = "center" },
        Text { textKey = "TXT_KNOWN_BY_THE_CROWN", w = "fill", text_align = "center", color = "text2" } },
    Stack { w = "fill", interactive = false,
        Answer { textKey = "TXT_SAMPLE_ANSWER", cost = { "crown_stub" }, shadow = "0 1 0" } },
    Button { "closeButton", textKey = "TXT_GOOD", hotkey = "enter" } }
