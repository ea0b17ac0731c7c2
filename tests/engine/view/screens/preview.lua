local function tag(icon, text)
    return Row { h = 72, pl = 18, pr = 28, gap = 12, radius = 28, fill = "on_page .12", Icon { src = icon, size = 48, dark = true },
        Text { style = "small", text = text, weight = 600 } }
end
return Window { fill = "page", Pic { src = "old_theatre_preview/old_theatre_preview", w = "fill", h = "fill" },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { icon = "back" }, Round { icon = "heart_full" } },
    Column { w = "fill", px = 48, anchor = "bottom", pb = 64, gap = 26, Text { style = "title", text = "The Old Theatre" },
        Row { gap = 16, tag("mood_romantic", "Romance"), tag("search", "Mystery"), tag("books", "9 chapters") },
        Text { style = "text", w = "fill", text = "Every night a letter lies on the stage, and every night it is addressed to you. The man who wrote it has been dead for eleven years." },
        Button { text = "Begin chapter 1", cost = { "ticket", "1" }, dy = 10 },
        Row { w = "fill", gap = 24, dy = 6, Button { style = "ghost", text = "Chapters", grow = 1, h = 128 }, Button { style = "ghost", text = "People", grow = 1, h = 128 } } } }
