local function document(name, icon, key, legal)
    return Tappable { name, legal = legal, quiet = true, w = "fill", press = true,
        ListRow { icon = icon, textKey = key, Text { style = "row", text = "›", color = "text2" } } }
end
return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64,
        Heading { textKey = "TXT_AGREE_TITLE" },
        Text { style = "text", w = "fill", textKey = "TXT_AGREE_TEXT" },
        Column { w = "fill",
            document("termsOfUseButton", "books", "TXT_TERMS_OF_USE", "terms"), Divider(),
            document("privacyPolicyButton", "lock", "TXT_PRIVACY_POLICY", "privacy"),
            Column { "californiaLine", w = "fill", Divider(),
                document("californiaNoticeButton", "info", "TXT_CALIFORNIA_NOTICE", "notice") } },
        Button { "continueButton", textKey = "TXT_AGREE_AND_CONTINUE", hotkey = "enter" } } }
