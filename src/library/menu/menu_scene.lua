return Stack { w = "fill", h = "fill", fill = "page" }
