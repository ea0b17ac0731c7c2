-- The next rewards, controlled by AdCard. The first card is lit: the next ad gives its reward.
local on, off = { fill = "lamp", edge = "lamp_edge", color = "on_lamp" }, { fill = "page_card", edge = "page_edge", color = "on_page2" }
local card = Stack { "adCardExample", template = true, grow = 1,
    Tappable(with({ "greenButton", flow = "column", w = "fill", h = 330, radius = 36, edge_h = 10, align = "center",
        justify = "center", gap = 16, press = true, lit = on, waiting = off,
        Icon { size = 136 }, Text { style = "heading" } }, off)) }

return Window { fill = "page", Skyline(),
    Scroll { w = "fill", h = "fill", px = 48, pt = 40, pb = 40, gap = 40,
        PageHead { textKey = "TXT_QUENVEL_TV", diamonds = "", tickets = "" },
        Column { "singleAdRewardsBlock", w = "fill", gap = 36, dy = -6,
            Stack { w = 984, h = 800, Pic { src = "ui/television", w = 984, h = 800 },
                Row { "cardsParent", dx = 84, dy = 263, w = 676, gap = 20, card } },
            AdButton { "adButton", textKey = "TXT_ADS_ALL_WATCH_AD" } },
        Row { "bigAdRewardBlock", w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, px = 36, py = 32, gap = 32,
            Stack { w = 230, h = 230, Icon { src = "bank", size = 230 },
                Pic { "progressFill", src = "interface/bank_full", w = 230, h = 230, fills_upwards = true } },
            Column { grow = 1, gap = 10, Text { style = "section", textKey = "TXT_DAILY_BANK" },
                Row { gap = 10, Icon { src = "diamond", size = 44 }, Text { "rewardText" } },
                Row { w = "fill", gap = 20, Progress { "progress", grow = 1 }, Text { "progressText", style = "small" } },
                Row { "timerParent", gap = 12, Text { style = "small", textKey = "TXT_NEW_BANK_IN", color = "text2" },
                    Text { "timerText", style = "small", color = "text2" } },
                Text { "claimed", style = "small", textKey = "TXT_BANK_PAID", active = false },
                AdButton { "adButton", style = "deep", textKey = "TXT_WATCH", h = 120 } } },
        PageList { { "pollwickButton", icon = "chat", label = "pollwickButtonText" } } } }
