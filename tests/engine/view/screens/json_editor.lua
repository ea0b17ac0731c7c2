local sample = [[
{
    "SessionNumber": 1,
    "Data": [
        {
            "book_id": "two_letters",
            "start_chapters": 1,
            "publishing_chapters": 1,
            "publishing_frequency": 3
        },
        {
            "book_id": "night_train",
            "start_chapters": 1,
            "publishing_chapters": 1,
            "publishing_frequency": 5
        }
    ]
}]]
return Window { fill = "page", order = 30001,
    Row { w = "fill", h = 132, px = 24, gap = 12,
        Column { grow = 1, Text { style = "tool", weight = 500, color = "on_page2", text = "Remote value" },
            Text { "name", style = "strong", text = "ContentReleaseData", lines = 1 } },
        ToolButton { "copyButton", style = "page", icon = "copy", text = "Copy" },
        ToolButton { "pasteButton", style = "page", icon = "paste", text = "Paste" },
        ToolButton { "closeButton", style = "primary", text = "Take it", hotkey = "escape" } },
    Scroll { w = 1032, h = 1688, anchor = "top", dy = 132,
        Field { "inputField", type = "code", size = 34, multiline = true, h = "fit", min_h = 1688, fill = "paper", color = "text",
            py = 36, text = sample } },
    -- Looks: inOrder, faulty.
    Row { "verdict", w = "fill", h = 92, px = 36, gap = 16, anchor = "bottom",
        Icon { src = "check", size = 44, dark = true, inOrder = { active = true }, faulty = { active = false } },
        Icon { src = "warning", size = 48, active = false, inOrder = { active = false }, faulty = { active = true } },
        Text { "verdictText", style = "tool", text = "17 lines, and they read well" } } }
