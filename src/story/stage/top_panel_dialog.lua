local function switch(icon, textKey, setting)
    return Row { w = "fill", h = 116, gap = 24, Icon { src = icon }, Text { style = "row", textKey = textKey, grow = 1 },
        Toggle { setting = setting } }
end

return Window { follow = { rule = "aboveListed",
        windows = { "CustomizationWindowV2", "NameInputWindowV2", "ItemSelectionWindowV2", "SmartphoneWindow" } },
    Stack { "buttons", dx = 48, dy = 40,
        Round { "settingsButton", icon = "pause", hotkey = "escape",
            open = { fill = "deep", edge = "deep_edge" }, closed = { fill = "page_card", edge = "page_edge" },
            follow = { rule = "hiddenWhileOpen", windows = { "SmartphoneWindow" } } } },
    Column { "panel", active = false, dx = 48, w = 600, clip = true, radius = 44, fill = "paper", edge = "edge", edge_h = 10,
        shadow = paper_shadow, px = 36, pt = 12, pb = 32,
        switch("music_on", "TXT_MUSIC", "music"),
        switch("sound_on", "TXT_SOUNDS", "sounds"),
        switch("vibration", "TXT_VIBRATION", "vibration"),
        Space(16),
        Button { "reportBugButton", icon = "warning", style = "quiet", textKey = "TXT_SOMETHING_WRONG", reportBug = true },
        Space(12),
        Button { "exitButton", icon = "home", style = "quiet", textKey = "TXT_TO_LIBRARY" } } }
