-- The house across the street has a window for each day. They belong to the picture and keep their colours in the dark variant.
-- States of a day: waiting, today, taken.
local looks = {
    waiting = { fill = "#fbf2e1", edge = "#d8bfa8", color = "#14222f" },
    today = { fill = "#ffc978", edge = "#c98a4b", color = "#3a1f1a" },
    taken = { fill = "#4a3048", edge = "#33203a", color = "#c3b8ad" },
}
-- Of a present that was taken a tick stays, in the place of its picture.
local full, gone = { opacity = 1 }, { opacity = 0 }
local function present(own, piece)
    local content = { "canvasGroup" }
    for i, prize in ipairs { { "diamonds", "diamond" }, { "tickets", "ticket" } } do
        content[i + 1] = piece(prize[1], prize[2], own[prize[1]])
    end
    return content
end
local function picture(own, piece) return Icon(with_states({ waiting = full, today = full, taken = gone }, own.look, piece)) end
local function tick(own, place)
    return Icon(shown_in("taken", looks, own.look, with({ "completedIcon", src = "check", dark = true, size = 84, abs = true }, place)))
end

local function day(own)
    own.look = own.look or "waiting"
    return Column(with_states(looks, own.look, { own[1], w = 250, h = 264, radius = 20, edge_h = 16, clip = true,
        align = "center", justify = "end", pb = 12, gap = 2, Text { "dayText", style = "caps", text = own.text },
        Row(with({ gap = 20 }, present(own, function(name, icon, text)
            return Column { name .. "Container", align = "center", active = text ~= nil,
                picture(own, { src = icon, size = own.diamonds and own.tickets and 78 or 88, h = 88 }), Text { name, style = "label", text = text } }
        end))),
        Pic { src = "ui/curtains", abs = true, w = 250, h = 120 }, tick(own, { anchor = "center", dy = 10 }) }))
end
local function shop_window(own)
    return Row(with_states(looks, own.look, { own[1], w = 556, h = 238, radius = 16, edge_h = 0, justify = "center", gap = 36,
        Icon { src = "chest_large", size = 212 },
        Column { gap = 4, Text { "dayText", style = "caps", text = own.text },
            Column(with({ gap = 2 }, present(own, function(name, icon, text)
                return Row { name .. "Container", gap = 14, Icon { src = icon, size = 62 }, Text { name, style = "section", text = text } }
            end))) }, tick(own, { anchor = "right", dx = -20 }) }))
end

return Window { fill = "page", Pic { src = "ui/house", w = "fill", h = "fill" },
    Row { w = "fill", px = 48, pt = 40, gap = 32, Round { "closeButton", icon = "close", hotkey = "escape" },
        Column { grow = 1, Text { style = "heading", text = "Seven presents" },
            Text { style = "small", text = "A missed day costs you nothing.", color = "on_page2" } } },
    Stack { "items", dx = 114, dy = 574,
        Grid { columns = 3, w = 802, gap = { 26, 70 },
            day { "1", text = "DAY 1", diamonds = "+5", look = "taken" }, day { "2", text = "DAY 2", tickets = "+1", look = "taken" },
            day { "3", text = "DAY 3", diamonds = "+8", look = "taken" }, day { "4", text = "DAY 4", tickets = "+2", look = "taken" },
            day { "5", text = "DAY 5", diamonds = "+12", look = "today" },
            day { "6", text = "DAY 6", diamonds = "+15", tickets = "+1" } },
        Stack { dx = 18, dy = 750, shop_window { "7", text = "DAY 7", diamonds = "+40", tickets = "+5", look = "waiting" } } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom",
        Button { "collect", text = "Take today’s 12 diamonds", hotkey = "enter" } } }
