return Window { fill = "page",
    Skyline(),
    Pic { src = "interface/librarian_smile", anchor = "bottom", dy = -500, ratio = 1, h = "56%", fit = "contain" },
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_UPDATE_TITLE" },
        Text { style = "text", w = "fill", textKey = "TXT_UPDATE_TEXT" },
        Button { "update", textKey = "TXT_UPDATE", dy = 8, hotkey = "enter" } } }
