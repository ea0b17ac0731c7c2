-- A bookmark that slides out of the right edge. The hand points from the side, because the dialogue is below. The timer
-- is as wide as its widest digits; otherwise everything would shift every second.
return Tappable { "button", anchor = "right", flow = "row", h = 148, radius = 40, fill = "page_card", color = "on_page",
    edge = "page_edge", edge_h = 10, pl = 24, pr = 84, gap = 18, dx = 48, press = true, slideSeconds = 1,
    follow = in_front_of("NameInputWindowV2", "CustomizationWindowV2", "SmartphoneWindow"),
    Icon { "prize", src = "trophy", size = 80, loop = { kind = "scale", from = 1, to = 1.1, seconds = .4, swing = true } },
    Column { Text { "completedChallengesLabel", style = "section" },
        Text { "timer", style = "small", min_w = 176, color = "on_page2", dy = -4,
            countdown = { units = "hms", twoDigits = "ms", hoursWithDays = true } } },
    Pic { "hand", src = "ui/hand", w = 150, h = 218, fit = "contain", abs = true, dx = -184, dy = -35, turn = 90, active = false,
        loop = { kind = "path", points = { { 0, 0 }, { -30, 0 }, { 0, 0 } }, seconds = 1.3 } } }
