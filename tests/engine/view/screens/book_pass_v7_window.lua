return PassOffer { close = "exitButton", cover = "book_images/night_train", timer = "23:59:48", title = "All of “Until the Border”",
    Text { "descriptionText", style = "text", text = "Free for 24 hours, without a single ticket.", w = "fill", text_align = "center" }, Space(4),
    Button { "readButton", icon = "play", text = "Read now", hotkey = "enter" },
    Button { "saveForLaterButton", style = "ghost", text = "To the book" } }
