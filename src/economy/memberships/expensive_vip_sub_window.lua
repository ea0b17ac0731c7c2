return Window { Platform {},
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 26, Heading { textKey = "TXT_SEASON_TICKET" },
        Benefit { icon = "ticket", textKey = "TXT_EVERY_CHAPTER_FREE" },
        Benefit { icon = "crown", label = "choicesLabel" },
        Row { w = "fill", gap = 20, justify = "center", Struck { "oldPriceLabel", active = false } },
        Button { "buyButton", Text { "buyButtonLabel", style = "label" } }, Terms { price = "" } } }
