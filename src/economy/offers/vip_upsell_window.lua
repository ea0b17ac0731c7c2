local otto = "hero_otto/otto_male_white hero_otto/otto_smile hero_otto_uniform/otto_uniform hero_otto/front_otto_grey " ..
    "hero_otto_uniform/otto_cap"
return Window { Pic { src = "places/platform", view = "264 0 1080 1920", w = "fill", h = "fill" },
    Figure { src = otto, w = 728, h = 1300, anchor = "top", dy = 96 },
    Row { w = "fill", px = 48, pt = 40, justify = "between", HeldFor {}, Round { "askAndCloseButton", icon = "close" } },
    Sheet { gap = 26, Heading { textKey = "TXT_VIP_UPSELL" },
        Benefit { icon = "heart_full", label = "choicesLabel" }, Benefit { icon = "diamond", label = "diamondsLabel" },
        Benefit { icon = "ticket", textKey = "TXT_VIP_UPSELL_TICKETS" }, Space(4),
        Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } }, Terms { price = "" } } }
