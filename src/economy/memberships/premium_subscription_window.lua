return Window { Archive {},
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 24, Heading { textKey = "TXT_QUENVEL_CLUB" }, ClubBenefits {},
        Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } }, Terms { price = "" },
        TrialBadge() } }
