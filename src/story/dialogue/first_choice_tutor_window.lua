-- Three panels in the same place, above the answers that they explain.
local function panel(name, number, key, text)
    return Column { name, w = "fill", gap = 10, active = name == "firstPanel", motion = { kind = "fade", seconds = .26, starts = "shown" },
        Text { style = "caps", textKey = "TXT_TUTOR_" .. number, color = "text2" }, Heading { textKey = key },
        text or Text { style = "text", textKey = key .. "_INFO", w = "fill", dy = 14 },
        number == "THIRD" and Pic { src = "interface/diamonds_3", w = 300, h = 270, fit = "contain", abs = true, anchor = "top right",
            dx = 20, dy = -176, motion = { kind = "dropIn", seconds = .4, starts = "shown" } } }
end
return Window {
    Column { safeArea = "bottom", w = "fill", h = "fill", Box { w = "fill", grow = 1, fill = "veil .55" }, Space(782) },
    Column { w = "fill", h = "fill", px = 48, pb = 796, justify = "end",
        Card { gap = 40,
            Stack { w = "fill", panel("firstPanel", "FIRST", "TXT_TUTOR_DECIDE"), panel("secondPanel", "SECOND", "TXT_TUTOR_PAID"),
                panel("thirdPanel", "THIRD", "TXT_TUTOR_PRESENT", Text { "thirdPanelText", style = "text", w = "fill", dy = 14 }) },
            Button { "button", textKey = "TXT_I_SEE", hotkey = "enter" } } },
    Pic { "hand", src = "ui/hand", w = 140, h = 203, fit = "contain", anchor = "bottom", dx = 390, dy = -196, turn = 180, active = false,
        loop = { kind = "path", points = { { 0, 0 }, { 0, -50 }, { 0, 0 } }, seconds = 1 } } }
