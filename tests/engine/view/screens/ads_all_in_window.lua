-- What the next advertisements bring. The first card is lit: it is paid by the next one.
local function card(reward, text, lit, template)
    local on, off = { fill = "lamp", edge = "lamp_edge", color = "on_lamp" }, { fill = "page_card", edge = "page_edge", color = "on_page2" }
    local function icon(name, src) return Icon { name, src = src, size = 136, active = name == reward } end
    return Stack { template and "adCardExample", template = template, grow = 1, Tappable(with({ "greenButton", flow = "column", w = "fill", h = 330, radius = 36, edge_h = 10,
        align = "center", justify = "center", gap = 16, press = true, lit = on, waiting = off,
        icon("diamond", "diamond"), icon("ticket", "ticket"), icon("unlimitedReader", "endless"),
        Text { "rewardText", style = "heading", text = text } }, lit and on or off)) }
end
-- Samples.
local cards = { card("diamond", "3", true), card("ticket", "1"), card("diamond", "5") }

return Window { fill = "page", Skyline(),
    Column { w = "fill", px = 48, pt = 40, gap = 40,
        PageHead { text = "Quenvel TV", diamonds = "340", tickets = "3" },
        Column { "singleAdRewardsBlock", w = "fill", gap = 36, dy = -6,
            Stack { w = 984, h = 800, Pic { src = "ui/television", w = 984, h = 800 },
                Row { "cardsParent", dx = 84, dy = 263, w = 676, gap = 20,
                    card("diamond", "", false, true), table.unpack(cards) } },
            AdButton { "adButton", text = "Watch an ad" } },
        Row { "bigAdRewardBlock", w = "fill", radius = 44, fill = "paper", edge = "edge", edge_h = 10, px = 36, py = 32, gap = 32,
            Stack { w = 230, h = 230, Icon { src = "bank", size = 230 },
                Pic { "progressFill", src = "interface/bank_full", w = 230, h = 230, filled = .42, fills_upwards = true } },
            Column { grow = 1, gap = 10, Text { style = "section", text = "The daily bank" },
                Text { "rewardText", text = "20 diamonds after 5 ads", w = "fill" },
                Row { w = "fill", gap = 20, Progress { "progress", filled = .4, grow = 1 },
                    Text { "progressText", style = "small", text = "2 / 5" } },
                Row { w = "fill", gap = 12, Row { "timerParent", gap = 12, Text { style = "small", text = "A new one in", color = "text2" },
                        Text { "timerText", style = "small", text = "5:12:09", color = "text2" } },
                    Text { "claimed", style = "small", text = "Paid out for today", active = false },
                    Text { "nextAdText", style = "small", text = "Next ad in 9:12", active = false } },
                AdButton { "adButton", style = "deep", text = "Watch", h = 120, timer = "buttonTimerText", missing = "tryLaterText" } } },
        PageList { { "pollwickButton", icon = "chat", label = "pollwickButtonText", text = "Answer questions, get diamonds" } } } }
