local function part(text, field, minus, plus)
    return ToolRow { text = text, ToolButton { minus, text = "−", w = 120 }, ToolField { field, w = 200 },
        ToolButton { plus, text = "+", w = 120 } }
end
return Window { fill = "page",
    Column { w = "fill", anchor = "center", px = 24, gap = 24, Text { style = "heading", text = "Another time" },
        ToolGroup { part("Year", "yearField", "minusYear", "plusYear"), part("Month", "monthField", "minusMonth", "plusMonth"),
            part("Day", "dayField", "minusDay", "plusDay"), part("Hour", "hourField", "minusHours", "plusHours"),
            part("Minute", "minutesField", "minusMinutes", "plusMinutes") },
        Row { w = "fill", gap = 16, Button { "noButton", style = "quiet", text = "The real time", grow = 2 },
            Button { "yesButton", text = "Start then", grow = 3, hotkey = "enter" } } } }
