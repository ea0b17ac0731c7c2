-- Elements of pages and windows.

function Badge(own)
    return Row(with({ h = 56, px = 20, radius = 18, fill = "lamp",
        Text { style = "caps", text = take(own, "text"), textKey = take(own, "textKey") } }, own))
end

-- The time for which something is still free or available: TimeLeft { "timer" }. The text is controlled by the class
-- TimerText.
function TimeLeft(own)
    return Row { gap = 12, h = 60, Icon { src = "clock", size = 44, dark = take(own, "dark") },
        Text(with({ style = "small", weight = 700, countdown = { adaptive = true } }, own)) }
end

-- A badge with the time for which a book is still free. Controlled by the class BingeReadingPassBookPreviewLabel.
function FreeBadge(own)
    return Badge(with({ "bingeReadingPassBookPreviewLabel", active = false, gap = 12, textKey = "TXT_FREE_FOR_YOU",
        Text { "timerText", style = "small", size = 34, line = 40, weight = 700, countdown = { adaptive = true } } }, own))
end

-- The number of new items. Controlled by the class HaveNewBadge.
function NewBadge(own)
    local on = { fill = "mark", color = "paper" }
    return Badge(with(with({ on = on, off = { fill = "inlay", color = "text2" } }, on), own))
end

-- The player's tickets and diamonds, kept up to date by the attribute `balance`. Elements: tickets, diamonds.
function Wallet(own)
    local diamonds, tickets = take(own, "diamonds"), take(own, "tickets")
    local function amount(icon, size, name, text)
        return Row { gap = 12, Icon { src = icon, size = size, dark = true, flightTarget = name },
            Text { name, style = "strong", text = text, balance = name } }
    end
    return Row(with({ gap = 32, h = 104, px = 30, radius = 34, fill = "page_card", edge = "page_edge",
        tickets and amount("ticket", 52, "tickets", tickets),
        diamonds and amount("diamond", 50, "diamonds", diamonds) }, own))
end

-- The header of a page. Elements: closeButton, wallet. back = false: without closeButton, for menu pages with tabs.
function PageHead(own)
    local diamonds, tickets = take(own, "diamonds"), take(own, "tickets")
    return Row(with({ w = "fill", h = 104, gap = 32, Round { "closeButton", icon = "back", active = take(own, "back", true) },
        Text { style = "heading", text = take(own, "text"), textKey = take(own, "textKey"), grow = 1 },
        diamonds and Wallet { "wallet", owned = true, diamonds = diamonds, tickets = tickets } }, own))
end

-- The background of a page header. Lists scroll beneath it.
function HeadGround(height)
    return Stack { abs = true, safeArea = "top", w = "fill", h = height, fill = "page",
        Stack { abs = true, w = "fill", h = "fill", clip = true, Skyline() } }
end

-- A short message at the top edge.
function Toast(own)
    return Row(with({ h = 112, px = 36, gap = 22, radius = 36, fill = "paper", edge = "edge", shadow = paper_shadow,
        Icon { "icon", src = take(own, "icon") }, Text { "text", style = "strong", text = take(own, "text"), textKey = take(own, "textKey") } }, own))
end

-- A list of rows that open something: PageList { { "offerwallPanel", icon = "chat", text = "…" }, … }
-- `label` is the name of the text; `note` adds a second text with its name: note = { "timer", "again in 4:12" }
function PageList(own)
    local list = { flow = "column", w = "fill", radius = 36, fill = "page_card", edge = "page_edge", edge_h = 10 }
    for i, row in ipairs(own) do
        local note = take(row, "note")
        if i > 1 then list[#list + 1] = Box { w = "fill", h = 3, fill = "page_line" } end
        list[#list + 1] = Tappable { row[1], flow = "row", w = "fill", min_h = 132, px = 36, py = 14, gap = 28, press = true,
            Icon { src = row.icon, size = 72, dark = true },
            Column { grow = 1, Text { row.label, style = "strong", text = row.text, w = "fill" },
                note and Text { note[1], style = "small", text = note[2], color = "on_page2", w = "fill", dy = -4 } },
            Text { style = "section", text = "›" } }
    end
    return Box(list)
end

-- A book in a row or grid, controlled by the class BookView. Elements: cover, title, genres, views, progress, newBadge,
-- soonBadge, passMark, flag. ink = "text2": for use on paper. `views` is hidden while there are none.
function BookCard(own)
    local width, cover, new, read = own.w or 288, take(own, "cover"), take(own, "new", false), take(own, "read")
    local title, genres, views, ink = take(own, "title"), take(own, "genres"), take(own, "views"), take(own, "ink", "on_page2")
    local function badge(name, text, key, is_on)
        return Badge { name, text = text, textKey = key, active = is_on or false }
    end
    local function note(name, text)
        return Text { name, style = "small", text = text, lines = 1, list = " • ", size = 32, line = 40, color = ink }
    end
    return Tappable(with({ flow = "column", w = 288, gap = 4, press = true,
        Stack { w = width,
            Box { w = width, ratio = 4 / 3, radius = 24, fill = "page_card" }, Cover { "cover", w = width, src = cover },
            Column { abs = true, anchor = "bottom", dy = -12, w = width - 24, gap = 12,
                badge("newBadge", "NEW", "TXT_NEW", new), badge("soonBadge", "SOON", "TXT_SOON"),
                badge("passMark", "FREE", "TXT_FREE_FOR_YOU"),
                PageProgress { "progress", filled = read, active = read ~= nil } },
            Pic { "flag", abs = true, anchor = "top right", dx = -12, dy = 12, w = 60, h = 40, radius = 8, active = false } },
        Space(4), Text { "title", style = "small", text = title, w = width, lines = 2, weight = 600, size = 34, line = 42 },
        Row { w = width, note("genres", genres) },
        views and Row { "views", active = views ~= "", gap = 10, Icon { src = "views", size = 36, dark = true }, note(nil, views) } }, own))
end

-- Books on a card. If there are more than three, they scroll, and the next one shows at the card's edge.
function CardBooks(own)
    return Row { w = "fill", justify = "center",
        Scroll(with({ flow = "row", gap = 14, align = "start", px = 52, max_w = 984,
            BookCard { "book", template = true, w = 284, ink = "text2" } }, own)) }
end

-- A row of books with a title that scrolls sideways, controlled by the class MenuCategory. With a name, it is a
-- template and contains a template for its books. Without a name, it shows only the given children. It belongs in a
-- column with margins of 48; the books scroll through the right margin.
function BookRow(own)
    local name, ink = type(own[1]) == "string" and take(own, 1), take(own, "ink")
    return Column { name, template = name and true or nil, gap = 20, w = "fill",
        Row { w = "fill", justify = "between", Text { "title", style = "section", text = take(own, "title") },
            name and Row { "endsIn", active = false, TimeLeft { "timerText", dark = true, color = "on_page2" } },
            Tappable { "seeMore", active = take(own, "more", false), h = 60,
                Text { style = "small", text = "See all ›", textKey = "TXT_SEE_ALL", color = ink or "on_page2" } } },
        Stack { w = "fill", pr = -48, Scroll(with({ flow = "row", gap = 24, align = "start", w = "fill", pr = 48,
            name and BookCard { "book", template = true, ink = ink } }, own)) } }
end

-- A like button. With `text`, which may be "", it has a number beside it. The number is hidden while it is empty.
function Heart(own)
    local liked, text = take(own, "liked", false), take(own, "text")
    return Tappable(with({ flow = "row", h = 104, px = text and 30 or 0, w = not text and 112 or nil, gap = 14, justify = "center",
        radius = 34, edge_h = 8, fill = "page_card", edge = "page_edge", color = "on_page", press = true,
        Stack { Icon { "unliked", src = "heart_empty", active = not liked }, Icon { "liked", src = "heart_full", active = liked } },
        text and Text { "leftLabel", style = "strong", text = text, active = text ~= "" } }, own))
end

-- Buttons that lead to all books and to the new chapters of the week. On these two pages,
-- on = "booksButton" or "newReleasesButton" marks the current one.
function BooksOrNew(own)
    local chosen = take(own, "on")
    local function way(name, icon, text, key, more)
        local is_on = name == chosen
        local look = chosen and { h = 96, fill = is_on and "paper" or "none", color = is_on and "text" or "on_page2" }
            or { h = 108, fill = "page_card", edge = "page_edge", edge_h = 8, color = "on_page" }
        return Tappable(with(look, { name, flow = "row", grow = 1, radius = 30, justify = "center", gap = 16, press = true,
            not chosen and Icon { src = icon, size = 52, dark = true },
            Text { style = "strong", text = text, textKey = key }, more }))
    end
    local pulse = Box { "newReleasesPulseAnimation", w = 22, h = 22, radius = 11,
        fill = chosen == "newReleasesButton" and "mark" or "lamp",
        loop = { kind = "scale", from = 1, to = 1.4, seconds = .6, swing = true } }
    return Row(with({ "container", w = "fill", radius = 38, p = chosen and 8 or 0, gap = chosen and 0 or 24, fill = chosen and "bar",
        way("booksButton", "books", "All books", "TXT_ALL_BOOKS"),
        way("newReleasesButton", "calendar", "New chapters", "TXT_NEW_CHAPTERS", pulse) }, own))
end

-- The tab bar at the bottom, above the pages of the menu: TabBar { on = 1 }. Each tab has a `notificationPoint`. `tabs`
-- replaces the five tabs of the menu.
local menu = { { "forYouTab", "books", "Books", "TXT_TAB_BOOKS" }, { "allBooksTab", "search", "All books", "TXT_TAB_ALL_BOOKS" },
    { "challengesTab", "trophy", "Challenges", "TXT_TAB_CHALLENGES" }, { "rewardsTab", "gift", "Rewards", "TXT_TAB_REWARDS" },
    { "profileTab", "profile", "You", "TXT_TAB_PROFILE" } }
function TabBar(own)
    local chosen, tabs = take(own, "on", 0), take(own, "tabs", menu)
    local width = #tabs > 4 and 196 or 240
    local bar = { abs = true, safeArea = "bottom", flow = "row", w = "fill", h = 176, px = #tabs > 4 and 20 or 24,
        anchor = "bottom", fill = "bar", justify = "between" }
    local on, off = { fill = "paper", edge = "edge", color = "text" }, { fill = "none", edge = "none", color = "on_page2" }
    for i, tab in ipairs(tabs) do
        local is_on = i == chosen
        bar[i] = Tab { tab[1], flow = "column", group = "tabs", w = width, h = 136, radius = 36, edge_h = 8,
            align = "center", justify = "center", gap = 2, on = on, off = off, is_on = is_on,
            Stack { Icon { src = tab[2], size = 62, active = is_on, on = { active = true }, off = { active = false } },
                Icon { src = tab[2], size = 62, dark = true, active = not is_on, on = { active = false }, off = { active = true } },
                Box { "notificationPoint", abs = true, anchor = "top right", dx = 12, dy = -4, w = 28, h = 28, radius = 14,
                    fill = "mark", active = tab.waits or false } },
            Text { style = "small", text = tab[3], textKey = tab[4], size = 34, line = 40, weight = 600 } }
    end
    return Box(with(bar, own))
end

-- The tab bar of the chats, controlled by the class ChatsMenuTabBar: ChatsTabBar { "tabs", on = 2 }
function ChatsTabBar(own)
    return TabBar(with({ tabs = { { "shopTab", "diamond", "Shop", "TXT_TAB_SHOP" }, { "exploreTab", "cards", "Explore", "TXT_EXPLORE" },
        { "chatsTab", "chat", "Chats", "TXT_CHATS" }, { "homeTab", "home", "Home", "TXT_HOME" } } }, own))
end
-- The header of the chat pages. Element: diamondsBadge.
function ChatsHead(own)
    return Row(with({ w = "fill", px = 48, pt = 40, justify = "between", Text { style = "heading", textKey = take(own, "textKey") },
        Tappable { "diamondsBadge", Wallet { diamonds = "" } } }, own))
end
-- A pile of cards with `card` on top. `below` is the element between the pile and the menu's tabs.
function PileOfCards(card, below)
    return Showcase(Stack { w = 1080, h = 1440, anchor = "center",
            Pic { src = "ui/pile", dark_src = "ui/pile_dark", w = 1080, h = 1450 }, card },
        Row { w = 888, h = 320, pb = 176, justify = "between", below })
end

-- A full-screen page of text, controlled by the class WebPageView. The children are added below the text:
-- Document { "document", Button { … } }. Elements: closeButton, title, scrollRect, section.
function Document(own)
    local page = { "scrollRect", w = 984, px = 52, pt = 44, pb = 84, gap = 36, radius = 44,
        fill = "paper", edge = "edge", edge_h = 10, color = "text",
        Column { w = "fill", gap = 36, Column { "section", template = true, w = "fill", gap = 8,
            Text { "heading", style = "section", w = "fill" }, Text { "text", style = "text", w = "fill", links = true } } } }
    for _, more in ipairs { table.unpack(own, 2) } do page[#page + 1] = more end
    return Stack { own[1], w = "fill", h = "fill", Skyline(),
        Row { w = "fill", px = 48, pt = 40, gap = 28, Round { "closeButton", icon = "back" },
            Text { "title", style = "heading", grow = 1 } },
        Column { w = "fill", h = "fill", px = 48, pt = 172, pb = 36, Scroll(page) } }
end
