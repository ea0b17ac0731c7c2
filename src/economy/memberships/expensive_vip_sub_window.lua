local otto = "hero_otto/otto_male_white hero_otto/otto_smile hero_otto_uniform/otto_uniform hero_otto/front_otto_grey " ..
    "hero_otto_uniform/otto_cap"
return Window { Pic { src = "places/platform", view = "264 0 1080 1920", w = "fill", h = "fill" },
    Figure { src = otto, w = 728, h = 1300, anchor = "top", dy = 96 },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 26, Heading { textKey = "TXT_SEASON_TICKET" },
        Benefit { icon = "ticket", textKey = "TXT_EVERY_CHAPTER_FREE" },
        Benefit { icon = "crown", label = "choicesLabel" },
        Row { w = "fill", gap = 20, justify = "center", Struck { "oldPriceLabel", active = false } },
        Button { "buyButton", Text { "buyButtonLabel", style = "label" } }, Terms { price = "" } } }
