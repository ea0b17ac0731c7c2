-- One goal, controlled by TopUpLiveopsReward.
local level = Column { "level", template = true, w = 840, radius = 52, fill = "paper", edge = "edge", edge_h = 10, p = 44, pt = 36, gap = 24,
    Row { w = "fill", gap = 40, Pic { "chest", src = "interface/chest_middle", w = 330, h = 310, fit = "contain" },
        Column { "items", grow = 1, gap = 12, Prize { "item", template = true, gap = 14, size = 76, style = "heading" } } },
    Column { w = "fill", gap = 14, Progress { "progressSlider", h = 24 },
        Row { w = "fill", justify = "between", Text { "leftText" }, Text { "progressText", style = "strong" } } },
    Button { "button", style = "deep", text = "",
        waiting = { fill = "deep", edge = "deep_edge", pressed = "deep_edge", color = "on_deep" },
        reached = { fill = "red", edge = "red_edge", pressed = "red_pressed", color = "on_red" } } }

return Window { fill = "page",
    Column { safeArea = false, w = "fill", h = "fill",
        Stack { w = "fill", grow = 1, Pic { src = "places/harbour", view = "90 60 1080 1400", w = "fill", h = "fill", fy = .15 },
            Cut { anchor = "bottom", dy = 22 } }, Space(1060) },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "closeButton", icon = "close" }, Round { "tooltipButton", icon = "help" } },
    Column { w = "fill", anchor = "bottom", pb = 64, gap = 28, align = "center",
        Column { w = "fill", px = 48, align = "center", Text { style = "heading", textKey = "TXT_TOP_UP_TITLE", w = "fill", text_align = "center" },
            Text { textKey = "TXT_TOP_UP_INFO", color = "on_page2", w = "fill", text_align = "center" } },
        Scroll { "rewardPopupsParent", flow = "row", pages = true, easyTurns = true, clip = false, w = "fill", px = 120, gap = 28, level },
        Row { "visualPointsParent", gap = 16, PageDot { "visualPoint", template = true } } },
    Tappable { "hideTooltipButton", active = false, w = "fill", h = "fill" },
    Column { "tooltip", active = false, anchor = "top right", dx = -48, dy = 168, w = 760, radius = 44, fill = "paper", edge = "edge", edge_h = 10,
        shadow = paper_shadow, p = 44, Text { textKey = "TXT_TOP_UP_HELP", w = "fill" } } }
