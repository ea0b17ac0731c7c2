local otto = "hero_otto/otto_male_white hero_otto/otto_smile hero_otto_uniform/otto_uniform hero_otto/front_otto_grey " ..
    "hero_otto_uniform/otto_cap"
return Window { Pic { src = "places/platform", view = "264 0 1080 1920", w = "fill", h = "fill" },
    Figure { src = otto, w = 728, h = 1300, anchor = "top", dy = 96 },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 26, Heading { textKey = "TXT_SEASON_TICKET" },
        Benefit { icon = "ticket", textKey = "TXT_NO_TICKETS_NEEDED" },
        Benefit { icon = "crown", textKey = "TXT_FREE_ANSWERS_EACH_DAY" }, Space(4),
        Row { w = "fill", gap = 20, align = "start",
            PackCard { "offerItem", template = true, grow = 1, picture = "crown", fill = "inlay", size = 130, badge = { "profit", "profitText" },
                Row { gap = 14, Struck { "oldChoicesText" }, Text { "newChoicesText", style = "heading" } },
                Text { "choicesTitle", style = "small", line = 40, w = "fill", min_h = 80, text_align = "center" }, Space(4),
                Text { "diamonds", style = "small", line = 40, w = "fill", text_align = "center", color = "text2" }, Space(8),
                PriceTag { "priceText" } } },
        Button { "viewAllButton", style = "quiet", textKey = "TXT_SEE_ALL_MEMBERSHIPS" }, Terms {} } }
