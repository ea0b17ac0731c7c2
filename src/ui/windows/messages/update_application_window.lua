return Window { fill = "page",
    Skyline(),
    Pic { src = "interface/librarian_smile", anchor = "top", dy = 240, w = 900, h = 1000, fit = "contain" },
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_UPDATE_TITLE" },
        Text { style = "text", w = "fill", textKey = "TXT_UPDATE_TEXT" },
        Button { "update", textKey = "TXT_UPDATE", dy = 8, hotkey = "enter" } } }
