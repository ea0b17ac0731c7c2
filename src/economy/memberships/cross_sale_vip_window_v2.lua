return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64, Heading { textKey = "TXT_VIP_CROSS_SALE" },
        Text { "descriptionLabel", style = "text", w = "fill" },
        Benefit { icon = "crown", label = "premCountText" },
        Benefit { icon = "ticket", textKey = "TXT_EVERY_CHAPTER_FREE" },
        Text { "priceLabel", style = "section", w = "fill" },
        Button { "buyButton", textKey = "TXT_TAKE_SEASON_TICKET" }, Button { "noButton", style = "quiet", textKey = "TXT_ONLY_THE_PACK" },
        Terms {} } }
