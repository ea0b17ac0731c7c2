return Window { dim = .4, blur = 9,
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "askAndCloseButton", icon = "close" }, Wallet { "wallet", diamonds = "" } },
    Card { anchor = "bottom", dy = -64, px = 36, pb = 40, gap = 28, Heading { textKey = "TXT_UPSELL_TWICE" },
        Text { style = "text", textKey = "TXT_UPSELL_TWICE_INFO", w = "fill" }, Space(4), PerUnitOffers {} } }
