return PassOffer { close = "exitButton",
    Text { "descriptionText", style = "text", w = "fill", text_align = "center" }, Space(4),
    Button { "readButton", icon = "play", textKey = "TXT_READ_NOW", hotkey = "enter" },
    Button { "saveForLaterButton", style = "ghost", textKey = "TXT_TO_THE_BOOK" } }
