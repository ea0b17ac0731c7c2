return Window { onlyInBookLocale = true, dim = .4, blur = 9, hotkey = "space",
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_NEW_MESSAGE" },
        Interlocutor { "interlocutor", size = 168, type = "section" },
        Button { "closeButton", textKey = "TXT_READ_MESSAGE", hotkey = "enter" } } }
