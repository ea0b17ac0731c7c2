return Pic { src = "interface/loading_2", w = "fill", h = "fill" }
