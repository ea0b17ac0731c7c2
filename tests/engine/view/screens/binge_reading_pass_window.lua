return PassOffer { cover = "book_images/two_letters", timer = "24:00:00", title = "All of “Kindly Stop at Ten”",
    Text { "messageText", style = "text", text = "Free for 24 hours, from the moment you take it.", w = "fill", text_align = "center" }, Space(4),
    Button { "claimButton", text = "Take it", hotkey = "enter" },
    Button { "saveForLaterButton", style = "ghost", text = "Keep it for tomorrow" } }
