local function plan(name, is_on)
    return Tab { name, w = "fill", flow = "row", min_h = 148, radius = 36, px = 36, gap = 28, border_w = 8, edge_h = 8, group = "plans", is_on = is_on,
        on = { fill = "paper", border = "deep", edge = "none" }, off = { fill = "inlay", border = "none", edge = "edge" },
        Radio { is_on = is_on, interactive = false }, Column { grow = 1, Text { "durationLabel", style = "strong", size = 46 },
            Text { "descriptionLabel", style = "small", color = "text2" } }, Text { "planPrice", style = "section" } }
end
return Window { Archive {},
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 24, Heading { textKey = "TXT_QUENVEL_CLUB" }, ClubBenefits {},
        Column { "plans", w = "fill", gap = 20, plan("trialSelector", true), plan("paidSelector", false) },
        Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } }, Terms { price = "" } } }
