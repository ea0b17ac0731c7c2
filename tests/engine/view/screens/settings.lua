local figures = Layout "figures"
local function more(text) return Text { text = (text or "") .. " ›", color = "text2" } end
return Window { fill = "page", Skyline(), Column { w = "fill", px = 48, pt = 40, gap = 28,
    Row { w = "fill", gap = 32, Face { src = figures.main {}, size = 148, fill = "#6d3a48" },
        Column { grow = 1, Text { style = "heading", text = "Ann" },
            Row { gap = 16, Text { style = "small", text = "Your number 7F3K–22QD", color = "on_page2" }, Icon { src = "copy", size = 40, dark = true } } } },
    List { ListRow { icon = "music_on", text = "Music", Slider { filled = .7 } }, ListRow { icon = "sound_on", text = "Sounds", Slider { filled = .45 } },
        ListRow { icon = "vibration", text = "Vibration", Toggle { is_on = true } } },
    List { ListRow { icon = "letters", text = "Size of the text", Choice { group = "size", { text = "A", size = 36 }, { text = "A", size = 46, is_on = true }, { text = "A", size = 56 } } },
        ListRow { icon = "moon", text = "Dark windows", Toggle {} },
        ListRow { icon = "language", text = "Language", Row { gap = 20, Pic { src = "interface/flag_en", w = 72, h = 48, radius = 10 }, more "English" } } },
    List { ListRow { icon = "bell", text = "Tell me about new chapters", Toggle { is_on = true } }, ListRow { icon = "ticket", text = "Season ticket", more "none" },
        ListRow { icon = "gift", text = "Restore purchases", more() }, ListRow { icon = "help", text = "Help and questions", more() } } },
    TabBar { on = 4 } }
