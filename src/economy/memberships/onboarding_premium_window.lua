return Window { fill = "page", ClubPages {},
    Row { w = "fill", px = 48, pt = 40, justify = "between", EndsIn {}, Round { "closeButton", icon = "close" } },
    Sheet { "previewScreen", active = false, gap = 28, Heading { textKey = "TXT_CLUB_FOR_READERS" },
        Text { style = "text", textKey = "TXT_NOTHING_BOUGHT_YET", w = "fill" },
        Button { "openSubscriptionButton", textKey = "TXT_SEE_WHAT_IT_COSTS" } },
    Sheet { "subscriptionScreen", gap = 24, Heading { textKey = "TXT_QUENVEL_CLUB" },
        Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } }, Terms { price = "" },
        TrialBadge() } }
