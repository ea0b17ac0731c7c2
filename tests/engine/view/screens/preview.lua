local shown, hidden = { active = true }, { active = false }
return (Layout "samples").fill(Layout "book_preview_window", {
    art = { src = "night_train_preview/night_train_preview" }, title = "Until the Border",
    handle = shown, likeButton = shown, liked = shown, unliked = hidden, ticketBadge = { active = true, text = "3" },
    label = { { src = "interface/books", text = "Chapter 2 of 2" }, { src = "interface/mood_romantic", text = "Romance" },
        { src = "interface/search_light", text = "Mystery" } },
    description = "Someone hums a mistake that exists only in pencil, and customs has a form for everything.",
    payAndPlay = { active = true, text = "Begin chapter 2" }, comingSoon = hidden, startOver = "Start over", language = "Language" })
