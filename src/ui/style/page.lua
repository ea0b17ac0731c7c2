-- Pieces of the page and of windows.

function Badge(own)
    return Row(with({ h = 56, px = 20, radius = 18, fill = "lamp",
        Text { style = "caps", text = take(own, "text"), textKey = take(own, "textKey") } }, own))
end

-- How many new things there are; run by the class HaveNewBadge.
function NewBadge(own)
    local on = { fill = "mark", color = "paper" }
    return Badge(with(with({ on = on, off = { fill = "inlay", color = "text2" } }, on), own))
end

-- What the player owns. Elements: tickets, diamonds.
function Wallet(own)
    local diamonds, tickets = take(own, "diamonds"), take(own, "tickets")
    local function amount(icon, size, name, text)
        return Row { gap = 12, Icon { src = icon, size = size, dark = true }, Text { name, style = "strong", text = text } }
    end
    return Row(with({ gap = 32, h = 104, px = 30, radius = 34, fill = "page_card", edge = "page_edge",
        tickets and amount("ticket", 52, "tickets", tickets),
        diamonds and amount("diamond", 50, "diamonds", diamonds) }, own))
end

-- A short message at the upper edge.
function Toast(own)
    return Row(with({ h = 112, px = 36, gap = 22, radius = 36, fill = "paper", edge = "edge", shadow = paper_shadow,
        Icon { "icon", src = take(own, "icon") }, Text { "text", style = "strong", text = take(own, "text"), textKey = take(own, "textKey") } }, own))
end

-- A titled row of books that moves sideways, for the class MenuCategory. What else it may hold is given with it.
function BookRow(own)
    local function badge(name, key)
        return Badge { name, textKey = key, abs = true, anchor = "bottom left", dx = 12, dy = -12, active = false }
    end
    local book = Tappable { "book", template = true, flow = "column", w = 268, gap = 12, press = true,
        Stack { w = 268, Box { w = 268, ratio = 4 / 3, radius = 24, fill = "page_card" }, Cover { "cover" },
            badge("newBadge", "TXT_NEW"), badge("soonBadge", "TXT_SOON"), badge("passMark", "TXT_FREE_FOR_YOU"),
            PageProgress { "progress", abs = true, anchor = "bottom", dy = -16, w = 236, active = false },
            Pic { "flag", abs = true, anchor = "top right", dx = -12, dy = 12, w = 60, h = 40, radius = 8, active = false } },
        Text { "title", style = "small", w = 268, lines = 2, weight = 600, size = 34, line = 42 } }
    return Column { take(own, 1), template = true, gap = 20, w = "fill",
        Row { w = 984, justify = "between", Text { "title", style = "section" },
            Tappable { "seeMore", active = false, h = 60, Text { style = "small", textKey = "TXT_SEE_ALL", color = "on_page2" } } },
        Scroll(with({ flow = "row", gap = 24, align = "start", w = "fill", pr = 48, book }, own)) }
end

-- The tabs at the lower edge of the library: TabBar { on = 1 }. Elements: booksTab, challengesTab, shopTab, profileTab.
function TabBar(own)
    local chosen = take(own, "on", 0)
    local bar = { flow = "row", w = "fill", h = 176, px = 24, anchor = "bottom", fill = "bar", justify = "between" }
    for i, tab in ipairs { { "booksTab", "books", "Books" }, { "challengesTab", "trophy", "Challenges" },
        { "shopTab", "diamond", "Shop" }, { "profileTab", "profile", "You" } } do
        local on, off = { fill = "paper", edge = "edge", color = "text" }, { fill = "none", edge = "none", color = "on_page2" }
        bar[i] = Tab { tab[1], flow = "column", group = "tabs", w = 240, h = 136, radius = 36, edge_h = 8,
            align = "center", justify = "center", gap = 2, on = on, off = off, is_on = i == chosen,
            Icon { src = tab[2], size = 62, dark = i ~= chosen },
            Text { style = "small", text = tab[3], size = 34, line = 40, weight = 600 } }
    end
    return Box(with(bar, own))
end
