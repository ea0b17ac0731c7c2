local function cell(text, name)
    return Column { w = "fill", gap = 4, Text { style = "tool", weight = 500, text = text, color = "text2" },
        ToolField { name, w = "fill" } }
end
local function switch(name, text) return ToolRow { text = text, Toggle { name } } end

return Window { fill = "page",
    Scroll { w = "fill", h = "fill", px = 24, pt = 132, pb = 172, gap = 16,
        ToolGroup { title = "PLAYER",
            Grid { w = "fill", columns = 2, gap = { 24, 10 },
                cell("IP address", "playerIP"), cell("Country", "countryCode"),
                cell("Language", "language"), cell("Media source", "mediaSource"),
                cell("Campaign", "campaignName"), cell("Creative", "creativeName") },
            switch("isMarketing", "Acquired by marketing") },
        ToolGroup { title = "START",
            ToolRow { text = "Version of the books", ToolField { "bundleVersion", w = 454 } },
            Grid { w = "fill", columns = 2, gap = { 24, 10 },
                switch("skipOnboardingToggle", "Skip onboarding"), switch("ignoreLocalizedTagToggle", "Ignore localised tag"),
                switch("controlSegmentationToggle", "Keep segment"), switch("configsCachingEnabledToggle", "Use overrides"),
                switch("crashReportsToggle", "Crash reports"), switch("darkMode", "Dark windows") } },
        ConfigsPanel { "configsSetupPanel" } },
    Row { abs = true, safeArea = "top", w = "fill", max_w = 1080, h = 116, px = 24, anchor = "top", fill = "page", justify = "between",
        Text { style = "heading", size = 52, text = "Before the start" },
        ToolButton { "openDebugger", style = "page", text = "All options" } },
    Row { abs = true, safeArea = "bottom", w = "fill", max_w = 1080, h = 156, px = 24, pt = 12, pb = 24, gap = 16, fill = "page",
        anchor = "bottom",
        Button { "resetButton", style = "quiet", text = "Wipe all data", h = 116, grow = 2 },
        Button { "start", text = "Start", icon = "play", h = 116, grow = 3, hotkey = "enter" } } }
