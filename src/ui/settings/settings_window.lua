-- A row that is tapped as a whole. It shares a box with the divider above it, so that both can be hidden together.
local function action(name, icon, key, right, own)
    return Column { w = "fill", Divider(), Tappable(with({ name, w = "fill", ListRow { icon = icon, textKey = key, right } }, own or {})) }
end
local function arrow(name) return Text { name, style = "row", text = "›", color = "text2" } end

return Window { fill = "page", Skyline(),
    Scroll { reportsScroll = "Profile", w = "fill", h = "fill", Column { w = "fill", px = 48, pt = 40, pb = 220, gap = 28,
        Row { w = "fill", gap = 32,
            Face { src = "interface/librarian_smile", size = 148, view = "175 30 270 270", fill = "member" },
            Column { grow = 1, Text { style = "heading", textKey = "TXT_SETTINGS" },
                Row { w = "fill", gap = 16, Text { "userID", style = "small", size = 34, color = "on_page2", lines = 1, max_w = 590 },
                    Tappable { "userIdCopy", w = 48, h = 48, Icon { src = "copy", size = 40, dark = true, anchor = "center" } } } },
            Round { "closeButton", icon = "close" } },
        Layout "player_profile_motivations",
        Column { "favourites", active = false, w = "fill" },  -- filled by the library with a strip of books
        List {
            ListRow { icon = "music_on", textKey = "TXT_MUSIC", Toggle { setting = "music" } },
            ListRow { icon = "sound_on", textKey = "TXT_SOUNDS", Toggle { setting = "sounds" } },
            ListRow { icon = "vibration", textKey = "TXT_VIBRATION", Toggle { setting = "vibration" } } },
        List {
            ListRow { icon = "moon", textKey = "TXT_DARK_WINDOWS", Toggle { "darkWindows" } },
            Tappable { "languageButton", w = "fill", ListRow { icon = "language", textKey = "TXT_LANGUAGE",
                Pic { "languageFlag", w = 72, h = 48, radius = 10 }, Text { "languageName", color = "text2" }, arrow() } } },
        Column { "customization", w = "fill", List {
            ListRow { icon = "profile", textKey = "TXT_LOOK_DEFAULT", Toggle { "defaultCustomization" } },
            ListRow { icon = "gift", textKey = "TXT_LOOK_CHRISTMAS", Toggle { "christmasCustomization" } },
            ListRow { icon = "heart_full", textKey = "TXT_LOOK_LOVE_SEASON", Toggle { "loveSeasonCustomization" } },
            ListRow { icon = "crown", textKey = "TXT_LOOK_EVER_AFTER", Toggle { "everAfterCustomization" } } } },
        Column { w = "fill", radius = 40, fill = "paper", edge = "edge", edge_h = 10, px = 40, py = 4,
            Tappable { "buttonContactUs", w = "fill",
                ListRow { icon = "mail", textKey = "TXT_CONTACT_US", arrow "buttonContactUsArrowImage" } },
            Row { "contact", w = "fill", h = 0, opacity = 0, clip = true, pl = 88, pb = 24, justify = "between",
                Text { "supportEmail", color = "text2" },
                Tappable { "buttonContactUsEmailCopy", w = 88, h = 88, Icon { src = "copy", size = 48, anchor = "center" } } },
            action("getHelpButton", "help", "TXT_HELP", arrow()),
            action("subscriptionManagement", "crown", "TXT_MANAGE_MEMBERSHIP", arrow(), { managesMembership = "settings" }),
            action("buttonRestore", "diamond", "TXT_RESTORE_PURCHASES", arrow()),
            action("termsOfUse", "books", "TXT_TERMS_OF_USE", arrow(), { legal = "terms", inSettings = true }),
            action("privacyPolicy", "lock", "TXT_PRIVACY_POLICY", arrow(), { legal = "privacy", inSettings = true }),
            Tappable { "californiaNotice", w = "fill", flow = "column", legal = "notice", Divider(),
                ListRow { icon = "info", textKey = "TXT_CALIFORNIA_NOTICE", arrow() } },
            action("doNotSellData", "info", "TXT_DO_NOT_SELL", arrow()),
            action("deleteAccount", "delete", "TXT_DELETE_ACCOUNT", arrow()) },
        Text { "appVersion", style = "small", color = "on_page2", w = "fill", text_align = "center" } } },
    Stack { "overlay", w = "fill", h = "fill" },
    Toast { "copiedPopUp", icon = "copy", textKey = "TXT_COPIED", anchor = "top", dy = 48 },
    Toast { "restoredPopUp", icon = "check", textKey = "TXT_RESTORED", anchor = "top", dy = 48 },
    Toast { "requestSentPopUp", icon = "check", textKey = "TXT_REQUEST_SENT", anchor = "top", dy = 48 } }
