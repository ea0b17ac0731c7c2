local function tab(text)
    return Tab { text, flow = "row", h = 76, px = 26, radius = 22, group = "cheats",
        on = { fill = "deep", color = "on_deep" }, off = { fill = "inlay", color = "text" }, Text { style = "tool", text = text } }
end
local function fact(name, text)
    return Row { w = "fill", gap = 12, Text { style = "tool", weight = 500, text = text, color = "text2", w = 150 },
        Text { name, style = "tool", grow = 1, lines = 1 } }
end
local function money(name, field, value, give, reset)
    return ToolRow { name, text = "", ToolField { field, w = 200, text = value }, ToolButton { give, style = "deep", text = "Give" },
        ToolButton { reset, text = "Set to 0" } }
end
local function jump(text, field, button)
    return ToolRow { text = text, ToolField { field, w = 330 }, ToolButton { button, style = "deep", text = "Go" } }
end
local function switch(name, text) return ToolRow { text = text, Toggle { name } } end
local function tool(name, text) return ToolButton { name, w = "fill", text = text } end

local function group() return ToolGroup { "group", template = true, title = "", ConfigRow { "row", template = true } } end

local main_panel = Column { "mainPanel", w = "fill", gap = 16,
    ToolGroup {
        Row { w = "fill", gap = 14, Text { "userID", style = "code", grow = 1, lines = 1 },
            ToolButton { "userIdButton", icon = "copy", text = "Copy" } },
        Grid { w = "fill", columns = 2, gap = { 24, 2 }, fact("appVersion", "Game"), fact("buildVersion", "Build"),
            fact("bundleVersion", "Books"), fact("sessionCounter", "Session"),
            fact("segmentationText", "Segment") } },
    ToolGroup { title = "PURSE", money("diamonds", "diamondsInputField", "100", "giveDiamonds", "resetDiamonds"),
        money("tickets", "ticketsInputField", "5", "giveTickets", "resetTickets") },
    ToolGroup { "bookOnlyItems", title = "", jump("Chapter", "chapterInputField", "goToChapter"),
        jump("Position", "dialogInputField", "goToDialog"),
        jump("Script variant", "luaNumberInputField", "goToLuaNumber"),
        Grid { w = "fill", columns = 3, gap = 12, tool("goToNextChapter", "Next chapter"), tool("goToBookEnd", "End of the book"),
            tool("luaViewerButton", "Script") } },
    ToolGroup { title = "READING", Grid { w = "fill", columns = 2, gap = { 24, 10 },
        switch("fastClickToggle", "Taps without a pause"), switch("jumpClickToggle", "From choice to choice"),
        switch("jumpPayChoiceClickToggle", "From paid to paid choice"), switch("marketingToggle", "Marketing player (quits)") } },
    ToolGroup { title = "MORE", ToolRow { text = "Version of the books (quits)", ToolField { "bundleInputField", hint = "as served" },
            ToolButton { "applyBundle", style = "deep", text = "Set" } },
        Grid { w = "fill", columns = 3, gap = 12, tool("openDebugger", "All options"), tool("autoClickButton", "Auto-clicker"),
            tool("burnTheCandle", "Candle"), tool("showLoadingWindow", "Loading"), tool("throwException", "Crash") },
        Column { "advancedComponents", w = "fill", gap = 16, active = false, group() } } }

-- The other pages: groups of rows.
local page = Column { "page", active = false, w = "fill", gap = 16, group() }

return Window { order = 30000,
    Stack { "container", w = "fill", h = "fill",
        Tappable { "closeButton", w = "fill", h = "fill", hotkey = "escape" },
        Column { w = "fill", h = 1856, anchor = "bottom", dy = 64, radius = 48, fill = "inlay", shadow = sheet_shadow, pt = 24, gap = 16,
            Scroll { "tabs", flow = "row", w = "fill", px = 24, gap = 12,
                tab "Main", tab "Options", tab "Cloud", tab "Device", tab "Ads", tab "Configuration" },
            Scroll { "windows", w = "fill", grow = 1, px = 24, pb = 104, main_panel, page, ConfigsPanel { "configsSetupPanel", active = false } } } },
    -- The position in the open book, and buttons for what is currently possible.
    Column { "atTheEdge", anchor = "top", dy = 120, gap = 12, align = "center",
        Row { "progress", active = false, h = 52, px = 20, radius = 18, fill = "page .8", blocks = false,
            Text { "progressLabel", style = "tool", color = "on_page" } },
        ToolButton { "quickButton", template = true } },
    Round { "openButton", icon = "settings", anchor = "top", dy = 10, w = 104, h = 104, radius = 52,
        motion = { kind = "turn", to = 180, seconds = .5 } } }
