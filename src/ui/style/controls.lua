-- Controls: switches, sliders, text fields and choices.
local toggle, slider, bar, field = Toggle, Slider, ProgressBar, TextField

-- Toggle { "music", is_on = true }
function Toggle(own)
    local on, off = { fill = "teal", border = "teal", justify = "end" }, { fill = "inlay", border = "text2", justify = "start" }
    return toggle(with(with({ flow = "row", w = 132, h = 76, radius = 38, p = 8, border_w = 4, on = on, off = off,
        enabled = { opacity = 1 }, disabled = { opacity = .4 },
        Box { "knob", w = 60, h = 60, radius = 30, fill = "text2", on = { fill = "paper" }, off = { fill = "text2" } } }, off), own))
end

-- A button that stays pressed: Tab { "books", group = "tabs", on = { … }, off = { … } }
function Tab(own) return toggle(with(with({ press = true }, own.off), own)) end

-- A radio button; only one of its group is on: Radio { "yearly", group = "plans" }
function Radio(own)
    return toggle(with({ flow = "stack", w = 60, h = 60, radius = 30, border = "text2", border_w = 6,
        on = { border = "teal" }, off = { border = "text2" },
        Box { anchor = "center", w = 30, h = 30, radius = 15, fill = "none", on = { fill = "teal" }, off = { fill = "none" } } }, own))
end

-- Tabs in a window, or a small choice: Choice { group = "size", { "small", text = "A" },
-- { "large", text = "A", is_on = true } }. dark = true: for the dark page.
function Choice(own)
    local group, wide, dark = take(own, "group"), own.w ~= nil, take(own, "dark")
    local on = dark and { fill = "paper", color = "text" } or { fill = "deep", color = "on_deep" }
    local off = { fill = "none", color = dark and "on_page2" or "text2" }
    local box = { flow = "row", radius = 32, fill = dark and "bar" or "inlay", p = 8 }
    for key, value in pairs(own) do if type(key) == "string" then box[key] = value end end
    for i, tab in ipairs(own) do
        local size = take(tab, "size")
        box[i] = Tab(with({ flow = "row", group = group, h = wide and 96 or 84, w = not wide and 116 or nil,
            grow = wide and 1 or nil, radius = wide and 30 or 26, justify = "center", on = on, off = off,
            Text { style = "strong", size = size, text = take(tab, "text"), textKey = take(tab, "textKey") } }, tab))
    end
    return Box(box)
end

-- A dot that is highlighted while its page is shown. Controlled by the class VisualPoint.
function PageDot(own)
    local off = { fill = "page_track" }
    return Box(with(with({ w = 20, h = 20, radius = 10, on = { fill = "lamp" }, off = off }, off), own))
end

-- A gleam that sweeps over a button at intervals: Button { "buy", …, Glint {} }
function Glint(own)
    return Stack(with({ abs = true, w = "fill", h = "fill", radius = 36, edge_h = 10, clip = true, blocks = false,
        Box { anchor = "left", dx = -200, w = 70, h = 400, turn = 20, fill = "#ffffff44",
            loop = { kind = "moveBy", side = "right", distance = 1400, seconds = 1.2, pause = 4, ease = "linear" } } }, own))
end

-- A track that fills from the bottom, with rewards beside it. Controlled by the class AdaptiveSlider.
function RewardTrack(own)
    return Stack(with({ w = 420, h = 900,
        Box { w = 32, h = "fill", py = 56, flow = "column", dx = 130,
            Column { w = "fill", grow = 1, radius = 16, fill = "inlay",
                Box { "rest", w = "fill", grow = 1 }, Box { "filled", w = "fill", radius = 16, fill = "teal" } } },
        Row { "bar", template = true, anchor = "right", w = 240, h = 112, gap = 16,
            Tappable { "collectRewardButton", w = 104, h = 104, radius = 32, fill = "inlay", press = true,
                Pic { "rewardImage", w = 72, h = 72, anchor = "center" },
                Box { "attention", abs = true, anchor = "top right", w = 28, h = 28, radius = 14, fill = "mark", active = false,
                    loop = { kind = "scale", from = 1, to = 1.25, seconds = .5, swing = true } } },
            Text { "valueText", style = "strong" } },
        Stack { h = "fill", py = 28, w = 112, Badge { "counter", anchor = "top right" } } }, own))
end

-- Progress { "progress", filled = .4 }; on the page: bar = "lamp", fill = "page_track"
function Progress(own)
    local height = own.h or 16
    return bar(with({ w = "fill", h = height, radius = height / 2, fill = "inlay", bar = "teal" }, own))
end
function PageProgress(own) return Progress(with({ bar = "lamp", fill = "page_track" }, own)) end

function Slider(own)
    return slider(with({ flow = "stack", w = 400, h = 76, Progress { anchor = "center", h = 18 },
        Box { "knob", w = 60, h = 60, radius = 30, anchor = "left", fill = "teal", border = "paper", border_w = 8 } }, own))
end

-- A text field. hint: the placeholder. multiline = true: for longer texts. type, size and weight apply to the player's
-- text; e-mail addresses use weight 600 to match their @.
function Field(own)
    local lines = own.multiline or false
    local style = { style = take(own, "type", "body"), size = take(own, "size", lines and 42 or 46),
        weight = take(own, "weight"), wrap = lines }
    return field(with({ flow = "row", w = "fill", h = lines and 300 or 136, px = 36, py = lines and 32 or 0,
        align = lines and 0 or .5, radius = 32, fill = "inlay", border = "text2", border_w = 4,
        idle = { border = "text2", border_w = 4 }, focused = { border = "teal", border_w = 7 },
        Text(with(style, { grow = lines and 1 or nil })),
        Text(with(style, { "hint", color = "text2", text = take(own, "hint"), textKey = take(own, "hintKey"),
            abs = true, anchor = lines and "top left" or "left", dx = own.px or 36, dy = lines and 32 or 0 })) }, own))
end

-- The time left to answer. Elements: bar, seconds.
function Countdown(own)
    local part = take(own, "filled", 1)
    return Row(with({ w = "fill", gap = 24, Icon { src = "hourglass", dark = true },
        PageProgress { "bar", grow = 1, h = 20, filled = part, bar = part > .34 and "lamp" or "mark",
            early = { bar = "lamp" }, late = { bar = "mark" } },
        Text { "seconds", style = "label", text = take(own, "text"), min_w = 52, text_align = "right" } }, own))
end
