-- A membership with two plans to choose from. If there is only one, `plans` is missing and the terms show its price in
-- `priceLabel`.
local function plan(name, own)
    return Tab { name, w = "fill", flow = "row", min_h = 148, radius = 36, px = 36, gap = 28, border_w = 8, edge_h = 8, group = "plans", is_on = own.on,
        on = { fill = "paper", border = "deep", edge = "none" }, off = { fill = "inlay", border = "none", edge = "edge" },
        Radio { is_on = own.on }, Column { grow = 1, Text { "durationLabel", style = "strong", size = 46, text = own.time },
            Text { "descriptionLabel", style = "small", text = own.note, color = "text2" } },
        Text { "priceLabel", style = "section", text = own.price } }
end
return Window { Scene { place = "archive", Figure { src = "interface/librarian_smile", w = 750, h = 1340, anchor = "top", dy = 88 } },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 24, Heading { text = "Quenvel Club" },
        Benefit { icon = "diamond", label = "heartsPerMonthText", text = "10 diamonds every day" },
        Benefit { icon = "no_ads", text = "No ads between the chapters" },
        Benefit { icon = "back", text = "Go back to an answer you missed" },
        Column { "plans", w = "fill", gap = 20,
            plan("trialSelector", { time = "A month", note = "the first 3 days are free", price = "$6.99", on = true }),
            plan("paidSelector", { time = "3 months", note = "$0.20 a day", price = "$17.99" }) },
        Button { "buyButton", gap = 0, text = "", Text { "buyButtonLabel", style = "label", text = "Begin the free days" } },
        Terms { price = "3 days free, then $6.99 a month", renewal = "Renews monthly. End it at any time in Settings." } } }
