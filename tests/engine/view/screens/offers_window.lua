-- A row of the list, run by OffersWindowItem. What is not on offer is missing.
local function row(name, picture, title, text, label, primary)
    picture.abs = true
    return Row { name, w = "fill", min_h = 360, radius = 44, fill = "page_card", edge = "page_edge", edge_h = 10, clip = true, gap = 36, pr = 40,
        Stack { w = 372, h = "fill", clip = true, picture },
        Column { grow = 1, py = 20, gap = 6, Text { style = "section", text = title, w = "fill" },
            Text { text = text, color = "on_page2", w = "fill", line = 52 }, Space(14),
            Button { "button", style = primary and "primary" or "deep", text = label, h = 120, px = 16 } } }
end
local function ground(fill, ...) return Stack { w = "fill", h = "fill", fill = fill, ... } end
return Window { fill = "page",
    Scroll { "scrollRect", w = "fill", h = "fill", pt = 184, pb = 232, Column { "viewport", w = "fill", px = 48, gap = 28,
        row("dailySpin", Pic { src = "ui/wheel", w = 560, h = 560, dx = -230, dy = -88 }, "Tonight’s turn",
            "A turn for an ad. It gives up to 50 diamonds.", "To the wheel", true),
        row("dailyRewards", ground("#6d3a48", Box { w = 300, h = 300, radius = 150, fill = "#d39a55", anchor = "center" },
            Pic { src = "interface/chest_middle", w = 320, h = 320, fit = "contain", anchor = "center" }), "Seven presents",
            "One a day, for a week.", "Open today’s"),
        row("becomeMember", ground("member", Pic { src = "interface/librarian_smile", view = "130 10 330 333", w = 372, h = 375 }),
            "Quenvel Club", "$6.99 a month, renewed until you end it.", "See what is in it"),
        row("followUs", Pic { src = "interface/loading_1", view = "230 420 640 645", w = 372, h = 375 }, "Stay in touch",
            "New books and first pictures on our page.", "Follow us") } },
    Stack { w = "fill", h = 172, clip = true, fill = "page", Skyline() },
    Row { w = "fill", px = 48, pt = 40, PageHead { text = "Presents and more", back = false } },
    TabBar { on = 4 } }
