-- The placeholder for a real ad.
return Window { dim = .75, blur = 9,
    Card { anchor = "center", gap = 36,
        Row { gap = 16, Icon { src = "advertisement", size = 48 },
            Text { style = "caps", textKey = "TXT_ADVERTISEMENT", color = "text2" } },
        Stack { w = "fill", h = 420, radius = 40, fill = "deep", clip = true,
            Pic { src = "interface/librarian_smile", view = "136 -14 440 374", w = 452, h = 384, anchor = "bottom right" },
            Text { style = "heading", size = 48, line = 62, textKey = "TXT_AD_WOULD_STAND_HERE", w = 380, anchor = "left", dx = 44 } },
        Text { "promised", style = "text", textKey = "TXT_AD_PROMISED", w = "fill" },
        Text { "unasked", style = "text", textKey = "TXT_AD_UNASKED", w = "fill" },
        Progress { "bar", h = 20 },
        Button { "closeButton", style = "quiet", textKey = "TXT_AD_LEAVE" } } }
