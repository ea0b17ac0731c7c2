-- A level, run by TopUpLiveopsReward. Its states: waiting, with a petrol "To the shop", and reached, with a red "Take it".
local function reward(icon, text, template)
    return Row { template and "item", template = template, gap = 14,
        Icon { "heartIcon", src = "diamond", size = 68, active = icon == "diamond" },
        Icon { "keyIcon", src = "ticket", size = 80, active = icon == "ticket" }, Text { "amountText", style = "heading", text = text } }
end
local function level(chest, spent, goal, part, left, rewards, reached, template)
    return Column { template and "level", template = template, w = 840, radius = 52, fill = "paper", edge = "edge", edge_h = 10, p = 44, pt = 36, gap = 24,
        Row { w = "fill", gap = 40, Pic { "chest", src = "interface/" .. chest, w = 330, h = 310, fit = "contain" },
            Column { "items", grow = 1, gap = 12, reward("diamond", "", true), table.unpack(rewards) } },
        Column { w = "fill", gap = 14, Progress { "progressSlider", filled = part, h = 24 },
            Row { w = "fill", justify = "between", Text { "leftText", text = left },
                Text { "progressText", style = "strong", text = spent .. " / " .. goal } } },
        Button { "button", style = reached and "primary" or "deep", text = reached and "Take it" or "To the shop",
            waiting = { fill = "deep", edge = "deep_edge", pressed = "deep_edge", color = "on_deep" },
            reached = { fill = "red", edge = "red_edge", pressed = "red_pressed", color = "on_red" } } }
end

-- Samples.
local levels = {
    level("chest_middle", "$4.99", "$4.99", 1, "Reached", { reward("diamond", "40") }, true),
    level("chest_large", "$4.99", "$19.99", .25, "$15.00 to go", { reward("diamond", "150"), reward("ticket", "10") }) }
local dots = { PageDot { fill = "lamp" }, PageDot {} }

return Window { fill = "page", Pic { src = "places/harbour", view = "90 60 1080 860", w = 1080, h = 860 }, Cut { dy = 752 },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "closeButton", icon = "close" }, Round { "tooltipButton", icon = "help" } },
    Column { w = "fill", anchor = "bottom", pb = 64, gap = 28, align = "center",
        Column { align = "center", Text { style = "heading", text = "The long crossing" },
            Text { text = "What you buy in the shop counts here.", color = "on_page2" } },
        Stack { "roller", w = "fill", Scroll { "rewardPopupsParent", flow = "row", pages = true, w = "fill", px = 120, gap = 28,
            level("chest_small", "", "", 0, "", {}, false, true), table.unpack(levels) } },
        Row { "visualPointsParent", gap = 16, PageDot { "visualPoint", template = true }, table.unpack(dots) } },
    Tappable { "hideTooltipButton", active = false, w = "fill", h = "fill" },
    Column { "tooltip", active = false, anchor = "top right", dx = -48, dy = 168, w = 760, radius = 44, fill = "paper", edge = "edge", edge_h = 10,
        shadow = paper_shadow, p = 44,
        Text { text = "Everything you pay in the shop is added up. Whoever reaches a goal takes what is in the chest, once.", w = "fill" } } }
