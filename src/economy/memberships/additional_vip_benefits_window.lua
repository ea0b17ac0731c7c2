return CrownCard {
    Column { w = "fill", gap = 4, align = "center",
        Text { "premiumChoicesText", style = "heading", w = "fill", text_align = "center" },
        Text { "subtitleText", w = "fill", text_align = "center", color = "text2" } },
    Button { "closeButton", textKey = "TXT_GOOD", hotkey = "enter" } }
