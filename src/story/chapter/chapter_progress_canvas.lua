return Box { safeArea = true, w = "fill", h = "fill", blocks = false,
    PageProgress { "bar", h = 8, radius = 0 } }
