return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64, Heading { "title" }, Text { "description", style = "text", w = "fill" },
        Button { "closeButton", style = "quiet", textKey = "TXT_OK" } } }
