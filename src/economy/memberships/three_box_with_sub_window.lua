local function offer(name, picture, best)
    return PackCard { name, grow = 1, picture = picture, fill = "inlay", size = 210, badge = { "percentMore", "gemsPercentText" },
        Row { gap = 14, Struck { "gemsWereText" }, Text { "gemsText", style = "heading" } },
        Text { style = "small", textKey = "TXT_UPSALE_DIAMONDS", line = 40 },
        Text { style = "small", textKey = "TXT_ONCE", line = 40, color = "text2" }, Space(8), PriceTag { "priceText", best = best } }
end
return Window { Platform {},
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Sheet { gap = 26, Heading { textKey = "TXT_SEASON_TICKET" },
        Benefit { icon = "ticket", textKey = "TXT_EVERY_CHAPTER_FREE" },
        Benefit { icon = "diamond", textKey = "TXT_DIAMONDS_YOU_CHOOSE" }, Space(4),
        Row { "offerItems", w = "fill", gap = 20, align = "start", offer("offer1", "chest_small"), offer("offer2", "chest_middle"),
            offer("offer3", "chest_large", true) },
        Terms {} } }
