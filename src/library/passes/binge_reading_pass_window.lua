return PassOffer {
    Text { "messageText", style = "text", w = "fill", text_align = "center" }, Space(4),
    Button { "claimButton", textKey = "TXT_TAKE_IT", hotkey = "enter" },
    Button { "saveForLaterButton", style = "ghost", textKey = "TXT_KEEP_FOR_TOMORROW" } }
