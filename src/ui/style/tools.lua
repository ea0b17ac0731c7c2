-- The testers' tools: the usual look, but smaller and denser. Values use a monospaced font.
styles.tool = { font = "Cabin", weight = 600, size = 34, line = 38 }
styles.code = { font = "monospace", weight = 400, size = 32, line = 44 }

-- ToolGroup { "purse", title = "PURSE", rows … }
function ToolGroup(own)
    local title = take(own, "title")
    return Column(with({ w = "fill", radius = 28, fill = "paper", edge = "edge", edge_h = 8, px = 24, pt = 16, pb = 18, gap = 10,
        title and Text { "title", style = "caps", line = 36, text = title, color = "text2" } }, own))
end

-- The name of an option with its controls beside it: ToolRow { text = "Diamonds", ToolField { … }, ToolButton { … } }
function ToolRow(own)
    return Row(with({ w = "fill", min_h = 76, gap = 14,
        Text { "label", style = "tool", text = take(own, "text"), grow = 1, lines = 2 } }, own))
end

function ToolField(own)
    return Field(with({ w = 300, h = 76, px = 20, radius = 20, border_w = 3, type = "code", size = 32,
        idle = { border = "text2", border_w = 3 }, focused = { border = "teal", border_w = 5 } }, own))
end

function ToolButton(own)
    return Button(with({ style = "quiet", w = "fit", h = 76, radius = 20, px = 24, type = "tool", icon_size = 44 }, own))
end

-- A row of the testers' pages. Its control is a switch, a text field, a JSON editor, a choice or a button:
-- ConfigRow { text = "FastMode", on = true }, or value = "3", json = "{ … }", choice = "HOT", run = "Open"
-- number = 7 is for a remote value: it adds the number and buttons to copy and paste. Controlled by the class
-- StartingSetupWindowItem.
function ConfigRow(own)
    local on, value, json, number = take(own, "on"), take(own, "value"), take(own, "json"), take(own, "number")
    local choice, run = take(own, "choice"), take(own, "run")
    local function icon(name, src)
        return Tappable { name, active = number ~= nil, w = 60, h = 76, press = { scale = .9 },
            Icon { src = src, size = 46, anchor = "center" } }
    end
    return Row(with({ w = "fill", min_h = 76, gap = 10,
        Text { "index", style = "tool", weight = 500, text = number, color = "text2", w = 62, active = number ~= nil },
        Text { "label", style = "tool", text = take(own, "text"), grow = 1, lines = 2 },
        Text { "enableText", style = "tool", weight = 500, text = on and "on" or "off", color = "text2", active = on ~= nil },
        Toggle { "toggle", is_on = on or false, active = on ~= nil },
        ToolField { "inputField", text = value, w = 260, active = value ~= nil },
        ToolButton { "jsonEditorClick", type = "code", w = 260, text = json, active = json ~= nil },
        ToolButton { "choiceButton", min_w = 260, text = choice, active = choice ~= nil },
        ToolButton { "runButton", style = "deep", text = run, active = run ~= nil },
        icon("copyButton", "copy"), icon("pasteButton", "paste") }, own))
end

-- All remote values, for the class ConfigsSetupPanel: ConfigsPanel { "configsSetupPanel" }
function ConfigsPanel(own)
    return ToolGroup(with(own, { Text { "defaultConfigsText", style = "caps", color = "text2" },
        Row { w = "fill", gap = 12, Icon { src = "search", size = 52 },
            ToolField { "searchInput", w = "fit", grow = 1, hint = "part of a name" },
            ToolButton { "exportConfigsButton", text = "Copy all" }, ToolButton { "importConfigsButton", text = "Paste all" } },
        ToolRow { text = "Show 1 and 0 as switches", Toggle { "styleToggle" } }, ConfigRow { "row", template = true, number = "" } }))
end
