-- A book with a wide picture.
local featured = Tappable { "featuredBook", template = true, flow = "column", w = 780, radius = 44, fill = "page_card",
    edge = "page_edge", edge_h = 10, clip = true, press = true, Pic { "cover", w = 780, ratio = 9 / 16 },
    Column { w = "fill", px = 36, pt = 18, pb = 22, Text { "title", style = "section", lines = 1 },
        Text { "chaptersLabel", style = "small", color = "on_page2" } } }
local blank = Column { "blank", template = true, w = 288, ratio = 4 / 3, radius = 24, fill = "page_card", align = "center",
    justify = "center", gap = 20, px = 28, Icon { src = "books", size = 96, opacity = .5 },
    Text { style = "small", textKey = "TXT_ROOM_FOR_ANOTHER", w = "fill", text_align = "center", color = "on_page2" } }
local genre = Tappable { "genre", template = true, flow = "column", align = "center", w = 220, py = 28, gap = 12, radius = 36,
    fill = "page_card", edge = "page_edge", edge_h = 10, press = true, Icon { size = 96 }, Text { style = "small" } }

local column = Column { "column", template = true, w = 480, radius = 44, fill = "page_card", edge = "page_edge", edge_h = 10,
    px = 24, pt = 28, pb = 24, gap = 20, Text { "headerLabel", style = "section", size = 44, w = "fill", px = 8 },
    Tappable { "item", template = true, flow = "row", w = "fill", h = 144, gap = 20, press = true,
        Pic { "cover", w = 108, h = 144, radius = 16 },
        Column { grow = 1, gap = 2, Text { "title", style = "small", weight = 600, size = 34, line = 40, lines = 2, w = "fill" },
            Text { "genres", style = "small", size = 32, line = 40, lines = 1, list = " • ", w = "fill", color = "on_page2" } } } }

local membership = MemberCard { "membership", template = true, w = 984, picture = "interface/librarian_smile", view = "136 -14 440 374",
    Text { style = "section", textKey = "TXT_SEAT_BY_THE_LAMP", w = 520 }, Text { "priceLabel", w = 520, line = 52 }, Space(10),
    Button { "button", style = "lamp", w = 500, gap = 0, Text { "buttonLabel", style = "label" } } }
local function bubble(own)
    return Button(with({ template = true, style = "page", w = "fit", h = 104, px = 30, type = "strong", icon = "chat" }, own))
end

-- Elements with `active = false` are shown only if their feature is on. The picture of the last read book is high enough
-- to show the faces in all previews, also on a tablet. It has the shape of a menu cover, which is shown until the preview
-- is loaded.
return Window { fill = "page",
    Scroll { reportsScroll = "Books", safeArea = "bottom", w = "fill", h = "fill", pb = 232,
        Stack { safeArea = "top", w = "fill", Stack { w = "fill", min_h = 990, Box { w = "fill", ratio = .85 } },
            Stack { safeArea = "top", abs = true, w = "fill", h = "fill", clip = true,
                Pic { "art", w = "fill", ratio = 4 / 3, fy = 0, dy = -140 } },
            Cut { anchor = "bottom", dy = 40 },
            Box { abs = true, safeArea = "top", w = "fill", h = 250, fill = "page .85", fill2 = "page .01", blocks = false },
            Row { w = "fill", px = 48, pt = 40, gap = 20,
                Pic { src = "interface/logo_light", w = 296, h = 96, fit = "contain" }, Box { grow = 1 },
                Wallet { "wallet", owned = true, diamonds = "", tickets = "", Box { dailyDiamondsMark = true, abs = true,
                    anchor = "top right", dx = 8, dy = -8, w = 28, h = 28, radius = 14, fill = "mark" } } },
            Column { "bubblesList", bubbles = true, anchor = "top right", dx = -48, dy = 168, gap = 20, align = "end",
                bubble { "bubble" },
                bubble { "timedBubble", hasTimer = true, countdown = { adaptive = true } } } },
        Column { "goOn", active = false, w = "fill", px = 48, gap = 20, Text { "title", style = "title", w = "fill" },
            Row { w = "fill", gap = 28, Column { grow = 1, gap = 18, Text { "chapter" }, PageProgress { "progress" } },
                Heart { "like", w = 132, h = 144, radius = 36, edge_h = 10 },
                Button { "readButton", icon = "play", w = 392 } } },
        Column { w = "fill", px = 48, pt = 24, gap = 24,
            OfferBanner { fourBoxes = true, picture = "interface/four_boxes", view = "0 560 1080 329" },
            OfferBanner { adsAllIn = "library", picture = "ui/television", view = "0 120 984 300" } },
        Column { "rows", w = "fill", px = 48, pt = 24, gap = 32,
            Stack { "monthlyCheckinCard", w = "fill", PageList { { "button", icon = "calendar", label = "label", text = "" } } },
            BooksOrNew { active = false },
            BookRow { "row", featured, blank, genre, column, membership } } } }
