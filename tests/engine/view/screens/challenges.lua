local function task(icon, text, done, all, prize, ready)
    return Row { w = "fill", min_h = 168, radius = 40, fill = "paper", edge = "edge", edge_h = 10, px = 36, py = 20, gap = 28,
        Icon { src = icon, size = 84 },
        Column { grow = 1, gap = 14, Text { style = "strong", size = 44, text = text, w = "fill" },
            Row { w = "fill", gap = 20, Progress { filled = done / all, grow = 1 },
                Text { style = "small", color = "text2", text = done .. " / " .. all } } },
        ready and Button { text = "Take", w = 200, h = 116, px = 16 } or Row { w = 200, justify = "center", gap = 10,
            Icon { src = "diamond", size = 52 }, Text { style = "label", text = prize } } }
end
local function chest(picture, x, size, number, reached)
    return Column { w = 240, align = "center", justify = "end", h = 330, gap = 10, dx = x - 120,
        Icon { src = "chest_" .. picture, size = size, fy = 1 },
        Row { w = 72, h = 72, radius = 36, justify = "center", fill = reached and "lamp" or "page_track", color = not reached and "on_page" or nil,
            border = "page_card", border_w = 8, Text { style = "strong", size = 36, text = number } } }
end
return Window { fill = "page", Skyline(),
    Column { w = "fill", px = 48, pt = 40, gap = 24,
        Row { w = "fill", h = 104, justify = "between", Text { style = "heading", text = "Challenges" }, Wallet { diamonds = "340", tickets = "3" } },
        Column { w = "fill", radius = 44, fill = "page_card", px = 44, pt = 36, pb = 40,
            Row { w = "fill", gap = 28, Text { style = "section", text = "This week" },
                Text { text = "6 of 12 done", color = "on_page2", dy = 2 } },
            Stack { w = "fill", h = 330, PageProgress { filled = .5, h = 18, w = 790, dy = 285 },
                chest("small", 200, 180, "3", true), chest("middle", 462, 214, "7"), chest("large", 770, 250, "12") } },
        Row { w = "fill", justify = "between", Text { style = "section", text = "Today" },
            Row { gap = 12, Icon { src = "clock", size = 44, dark = true }, Text { style = "small", text = "new ones in 6 h", color = "on_page2" } } },
        task("books", "Read two chapters", 2, 2, "5", true), task("heart_full", "Flirt with somebody", 1, 3, "5"),
        task("camera", "Find a hidden photo", 0, 1, "10"), task("chat", "Answer every message", 4, 6, "5"),
        task("clock", "Read after midnight", 0, 1, "10") },
    TabBar { on = 2 } }
