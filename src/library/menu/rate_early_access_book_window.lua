-- First the rating, then the recommended books.
return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Column { "ratePanelObject", w = "fill", gap = 28, Heading { textKey = "TXT_AMONG_THE_FIRST" },
            Text { "question", style = "text", w = "fill" }, Layout "new_rate_panel" },
        Column { "recommendationsPanel", active = false, w = "fill", gap = 28, Heading { textKey = "TXT_UNTIL_IT_GOES_ON" },
            CardBooks { "bookViewHolder" } },
        Row { w = "fill", gap = 24, Button { "closeButton", style = "quiet", textKey = "TXT_NOT_NOW", grow = 2 },
            Button { "submitButton", textKey = "TXT_SEND", grow = 3, is_enabled = false } } } }
