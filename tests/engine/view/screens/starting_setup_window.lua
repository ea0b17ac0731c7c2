local function cell(text, name, value)
    return Column { w = "fill", gap = 4, Text { style = "tool", weight = 500, text = text, color = "text2" },
        ToolField { name, w = "fill", text = value } }
end
local function switch(name, text, is_on) return ToolRow { text = text, Toggle { name, is_on = is_on } } end

-- Samples: the class makes the rows from their template.
local rows = { ConfigRow { number = 168, text = "EnableSurveyWindow", on = false },
    ConfigRow { number = 167, text = "SurveyWindowData", json = "{ … }" },
    ConfigRow { number = 166, text = "EnableEmailSubscription", on = true },
    ConfigRow { number = 165, text = "RateUsData", json = "{ … }" },
    ConfigRow { number = 164, text = "StartingDiamonds", value = "30" },
    ConfigRow { number = 163, text = "EnableContentRelease", on = true } }

return Window { fill = "page",
    Scroll { w = "fill", h = "fill", px = 24, pt = 132, pb = 172, gap = 16,
        ToolGroup { title = "WHO PLAYS",
            Grid { w = "fill", columns = 2, gap = { 24, 10 },
                cell("Address reported", "playerIP", "203.0.113.7"), cell("Country", "countryCode", "DE"),
                cell("Language", "language", "German"), cell("Media source", "mediaSource", ""),
                cell("Campaign", "campaignName", "autumn_rain"), cell("Creative", "creativeName", "") },
            switch("isMarketing", "Came through marketing", true) },
        ToolGroup { title = "HOW IT STARTS",
            ToolRow { text = "Version of the books", ToolField { "bundleVersion", w = 454, text = "sample1" } },
            Grid { w = "fill", columns = 2, gap = { 24, 10 },
                switch("skipOnboardingToggle", "Skip onboarding"), switch("ignoreLocalizedTagToggle", "Ignore localised tag"),
                switch("controlSegmentationToggle", "Keep my segment"), switch("configsCachingEnabledToggle", "Use my values", true),
                switch("crashReportsToggle", "Crash reports"), switch("darkMode", "Dark windows") } },
        ToolGroup { "configsSetupPanel", Text { "defaultConfigsText", style = "caps", color = "text2", text = "168 REMOTE VALUES" },
            Row { w = "fill", gap = 12, Icon { src = "search", size = 52 },
                ToolField { "searchInput", w = "fit", grow = 1, hint = "part of a name" },
                ToolButton { "exportConfigsButton", text = "Copy all" }, ToolButton { "importConfigsButton", text = "Paste all" } },
            ConfigRow { "row", template = true }, table.unpack(rows) } },
    Row { w = "fill", h = 116, px = 24, fill = "page", justify = "between",
        Text { style = "heading", size = 52, text = "Before the start" },
        ToolButton { "openDebugger", style = "page", text = "All options" } },
    Row { w = "fill", h = 156, px = 24, pt = 12, pb = 24, gap = 16, fill = "page", anchor = "bottom",
        Button { "resetButton", style = "quiet", text = "Wipe all data", h = 116, grow = 2 },
        Button { "start", text = "Start", icon = "play", h = 116, grow = 3, hotkey = "enter" } } }
