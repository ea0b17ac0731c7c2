-- All stand in one row: positions has as many columns as there are rewards.
local function item(picture, text, template)
    return Column { template and "item", template = template, w = "fill", align = "center", gap = 18,
        Pic { "icon", src = "interface/" .. picture, w = "fill", h = 430, fit = "contain", fy = 1 },
        Text { "label", style = "title", text = text, textGroup = "amounts" } }
end
-- Samples.
local rewards = { item("diamonds_5", "+700"), item("tickets_2", "+105") }

return Lamplight {
    Column { w = "fill", h = 1512, px = 48, gap = 12, justify = "end",
        Grid { "positions", columns = 2, w = "fill", gap = 24, item("diamonds_1", "", true), table.unpack(rewards) },
        Text { "header", style = "heading", text = "All yours. Thank you!", w = "fill", text_align = "center" } },
    Column { w = "fill", px = 48, pb = 64, gap = 24, anchor = "bottom",
        Button { "collect", text = "Take them", hotkey = "enter" },
        Button { "adButton", active = false, icon = "advertisement", text = "The same again",
            Row { gap = 10, Icon { "gemIcon", src = "diamond", size = 52 }, Icon { "ticketIcon", src = "ticket", size = 58, active = false },
                Text { "adButtonText", style = "label", text = "5" } } },
        Button { "continueButton", active = false, style = "ghost", text = "That is enough" } } }
