local function tab(text, is_on)
    return Tab { flow = "row", h = 76, px = 26, radius = 22, group = "cheats", is_on = is_on,
        on = { fill = "deep", color = "on_deep" }, off = { fill = "inlay", color = "text" }, Text { style = "tool", text = text } }
end
local function fact(name, text, value)
    return Row { w = "fill", gap = 12, Text { style = "tool", weight = 500, text = text, color = "text2", w = 150 },
        Text { name, style = "tool", text = value, grow = 1, lines = 1 } }
end
local function money(text, field, value, give, reset)
    return ToolRow { text = text, ToolField { field, w = 200, text = value }, ToolButton { give, style = "deep", text = "Give" },
        ToolButton { reset, text = "Set to 0" } }
end
local function jump(text, field, value, button)
    return ToolRow { text = text, ToolField { field, w = 330, text = value }, ToolButton { button, style = "deep", text = "Go" } }
end
local function switch(name, text, is_on) return ToolRow { text = text, Toggle { name, is_on = is_on } } end
local function tool(name, text) return ToolButton { name, w = "fill", text = text } end

local main_panel = Column { "mainPanel", w = "fill", gap = 16,
    ToolGroup {
        Row { w = "fill", gap = 14, Text { "userID", style = "code", text = "7F3K-22QD-9XWM", grow = 1 },
            ToolButton { "userIdButton", icon = "copy", text = "Copy" } },
        Grid { w = "fill", columns = 2, gap = { 24, 2 }, fact("appVersion", "Game", "1.0"), fact("buildVersion", "Build", "418"),
            fact("bundleVersion", "Books", "sample1"), fact("sessionCounter", "Session", "12"),
            fact("segmentationText", "Segment", "LowNP") } },
    ToolGroup { title = "PURSE", money("Diamonds, now 340", "diamondsInputField", "100", "giveDiamonds", "resetDiamonds"),
        money("Tickets, now 3", "ticketsInputField", "5", "giveTickets", "resetTickets") },
    ToolGroup { "bookOnlyItems", title = "KINDLY STOP AT TEN", jump("Chapter", "chapterInputField", "2 / 3", "goToChapter"),
        jump("Position", "dialogInputField", "showDialog6", "goToDialog"),
        jump("Script variant", "luaNumberInputField", "0", "goToLuaNumber"),
        Grid { w = "fill", columns = 3, gap = 12, tool("goToNextChapter", "Next chapter"), tool("goToBookEnd", "End of the book"),
            tool("luaViewerButton", "Script") } },
    ToolGroup { title = "READING", Grid { w = "fill", columns = 2, gap = { 24, 10 },
        switch("fastClickToggle", "Taps without a pause", true), switch("jumpClickToggle", "From choice to choice"),
        switch("jumpPayChoiceClickToggle", "From paid to paid choice"), switch("marketingToggle", "Marketing player (quits)") } },
    ToolGroup { title = "MORE", ToolRow { text = "Version of the books (quits)", ToolField { "bundleInputField", hint = "as served" },
            ToolButton { "applyBundle", style = "deep", text = "Set" } },
        Grid { w = "fill", columns = 3, gap = 12, tool("openDebugger", "All options"), tool("autoClickButton", "Auto-clicker"),
            tool("burnTheCandle", "Candle"), tool("showLoadingWindow", "Loading"), tool("throwException", "Crash") },
        Column { "advancedComponents", w = "fill", gap = 10, active = false } } }

-- The other pages: groups of rows. Samples as on the page of the options.
local page = Column { "page", active = false, w = "fill", gap = 16,
    ToolGroup { "group", template = true, title = "", ConfigRow { "row", template = true } },
    ToolGroup { title = "CHATS_CHEATS", ConfigRow { text = "ChatId", value = "" }, ConfigRow { text = "OpenChatWindow", run = "Run" },
        ConfigRow { text = "FastMode", on = false }, ConfigRow { text = "JumpChoiceToChoice", on = true } },
    ToolGroup { title = "MOTIVATION_POINTS", ConfigRow { text = "PointCount", value = "10" },
        ConfigRow { text = "PointType", choice = "HOT" }, ConfigRow { text = "AddPoints", run = "Run" } } }

return Window { order = 30000,
    Stack { "container", w = "fill", h = "fill",
        Tappable { "closeButton", w = "fill", h = 160 },
        Column { w = "fill", h = 1856, anchor = "bottom", dy = 64, radius = 48, fill = "inlay", shadow = sheet_shadow, pt = 24, gap = 16,
            Scroll { "tabs", flow = "row", w = "fill", px = 24, gap = 12,
                tab("Main", true), tab "Options", tab "Cloud", tab "Device", tab "Ads", tab "Configuration" },
            Scroll { "windows", w = "fill", grow = 1, px = 24, pb = 104, main_panel, page } } },
    Round { "openButton", icon = "settings", anchor = "top", dy = 10, w = 104, h = 104, radius = 52,
        motion = { kind = "turn", to = 180, seconds = .5 } } }
