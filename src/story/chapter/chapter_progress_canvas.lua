return Box { safeArea = true, w = "fill", h = "fill", px = 48, pt = 14, blocks = false,
    PageProgress { "bar", h = 8, radius = 4 } }
