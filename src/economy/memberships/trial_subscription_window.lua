local noah = "hero_noah/noah_male_black hero_noah/noah_smile hero_noah/noah_waistcoat hero_noah/front_noah_curls"
return Window { Scene { place = "cafe", Figure { src = noah, h = 1300, anchor = "top", dy = 80 } },
    Row { w = "fill", px = 48, pt = 40, justify = "between", EndsIn {}, Round { "closeButton", icon = "close" } },
    Sheet { gap = 26,
        Column { w = "fill", gap = 2, Text { style = "caps", textKey = "TXT_QUENVEL_CLUB_CAPS", color = "text2" },
            Heading { textKey = "TXT_SEAT_LEFT_FOR_YOU" } },
        ClubBenefits {}, TrialSwitch {}, Button { "buyButton", gap = 0, Text { "buyButtonLabel", style = "label" } },
        Terms { price = "" } } }
