return Window { onlyInBookLocale = true, dim = .72, blur = 9, appearSeconds = .5, motion = { kind = "fade", seconds = .5 },
    Column { anchor = "center", w = 860, gap = 40, align = .5,
        Icon { src = "warning", size = 128 },
        Text { "headerText", style = "title", textKey = "TXT_ATTENTION", text_align = "center" },
        Text { "importantText", style = "narrator", w = "fill", text_align = "center" } },
    Text { "tapToContinueText", anchor = "bottom", dy = -96, color = "on_page2", textKey = "TAP_TO" },
    Tappable { "closeButton", w = "fill", h = "fill", hotkey = "space" } }
