return Window { Platform {},
    Row { w = "fill", px = 48, pt = 40, justify = "between", HeldFor {}, Round { "askAndCloseButton", icon = "close" } },
    Sheet { gap = 26, Confirmed { textKey = "TXT_WELCOME_TO_THE_CLUB" },
        Heading { textKey = "TXT_VIP_UPSELL" },
        Benefit { icon = "crown", label = "choicesLabel" }, Benefit { icon = "diamond", label = "diamondsLabel" },
        Benefit { icon = "ticket", textKey = "TXT_VIP_UPSELL_TICKETS" },
        Text { "pricePerDayLabel", color = "text2", w = "fill", text_align = "center" },
        Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } }, Terms { price = "" } } }
