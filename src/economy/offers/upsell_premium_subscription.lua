return Window { Archive {},
    Row { w = "fill", px = 48, pt = 40, justify = "between", HeldFor {}, Round { "askAndCloseButton", icon = "close" } },
    Sheet { gap = 24, Confirmed { textKey = "TXT_HIGHVALUE_COUPON_APPLIED" },
        Heading { textKey = "TXT_CLUB_UPSELL" },
        Text { "rewardPerMonthsLabel", style = "text", w = "fill" }, ClubBenefits {},
        Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } }, Terms { price = "" } } }
