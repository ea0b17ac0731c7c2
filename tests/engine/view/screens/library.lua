-- The window's real layout with sample books, and the tab bar over it.
local function book(id, title, genres, new)
    return { cover = { src = "book_images/" .. id }, title = title, genres = genres, newBadge = { active = new or false } }
end
local function wide(id, title, chapters) return { cover = { src = id }, title = title, chaptersLabel = chapters } end
local function best(header, books)
    local items = {}
    for i, one in ipairs(books) do items[i] = { cover = { src = "book_images/" .. one[1] }, title = one[2], genres = one[3] } end
    return { headerLabel = header, item = items }
end
local shown, hidden = { active = true }, { active = false }

local window = (Layout "samples").fill(Layout "books_menu_window", {
    art = { src = "rainy_street_preview/rainy_street_preview" }, diamonds = "340", tickets = "3",
    title = "Twenty Minutes of Rain", chapter = "Chapter 2 of 3", progress = { filled = .4 }, like = shown, liked = shown, unliked = hidden, readButton = "Read on",
    container = shown,
    row = {
        { title = "In the window tonight", featuredBook = { wide("fantasy_winter_court", "The Tenth Needle", "Chapter 1 of 1"),
            wide("night_train", "Until the Border", "Chapter 1 of 2") } },
        { title = "Picked for you", seeMore = shown, book = { book("two_letters", "Kindly Stop at Ten", "Comedy  •  Drama"),
            book("night_train", "Until the Border", "Romance  •  Mystery", true), book("old_theatre", "Line, Please", "Romance  •  Mystery"),
            book("glass_garden", "Answers on Thursdays", "Romance  •  Mystery") } },
        { title = "Chosen by the librarian", column = { best("For a first evening", { { "rainy_street", "Twenty Minutes of Rain", "Romance  •  Mystery" },
        { "night_train", "Until the Border", "Romance  •  Mystery" }, { "old_theatre", "Line, Please", "Romance  •  Mystery" },
        { "paper_hearts", "Thursday Is Paper", "Romance  •  Comedy" }, { "glass_garden", "Answers on Thursdays", "Romance  •  Mystery" } }),
            best("For a rainy day", { { "two_letters", "Kindly Stop at Ten", "Comedy  •  Drama" },
        { "last_ferry", "The Very Last Ferry", "Romance  •  Mystery" }, { "second_violin", "Soloist and Companion", "Romance  •  Drama" },
        { "salt_and_smoke", "Salt and Smoke", "Romance  •  Drama" }, { "fantasy_winter_court", "The Tenth Needle", "Fairy tale  •  Romance" } }) } } } })
window[#window + 1] = TabBar { on = 1 }
return window
