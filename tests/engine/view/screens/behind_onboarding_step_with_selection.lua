return Window { fill = "page", Pic { src = "places/archive", w = "fill", h = "fill" },
    Pic { src = "interface/librarian_smile", fit = "contain", w = 840, h = 1500, anchor = "top", dy = 50 } }
