-- The window's real layout, after two chapters of a book.
local window = (Layout "samples").fill(Layout "chapter_finished_window", {
    background = { src = "rainy_street_preview/rainy_street_preview" }, diamonds = "340", tickets = "3",
    progress = "CHAPTER 3 OF 3", name = "Until the Last Train",
    description = "A letter is thirty-one years late. The night train leaves in ten minutes.",
    payAndPlay = { active = true, text = "Read on" }, countdown = { text = "Goes on by itself" }, bar = { filled = .3 } })
return window
