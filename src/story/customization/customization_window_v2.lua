-- Shows which selection this is. It can't be tapped, so it doesn't look like a tab.
local function step(name, key)
    return Tab { name, group = "steps", press = false, flow = "column", gap = 14, grow = 1,
        on = { color = "text" }, off = { color = "text2" },
        Box { w = "fill", h = 8, radius = 4, fill = "line", on = { fill = "teal" }, off = { fill = "line" } },
        Text { style = "strong", textKey = key } }
end
return Window { onlyInBookLocale = true, motion = { kind = "fade", seconds = .26 },
    Pic { "background", w = "fill", h = "fill",
        scaleOn = { BodySelection = { to = 1 }, HairSelection = { to = 1.2 }, ClothSelection = { to = 1.1 } } },
    Stack { "picker", w = "fill", h = "fill",
        OfferPages { Figure { "picture", h = 1580, anchor = "top", dy = 50 } },
        Sparks(),
        OfferWallet(),
        Sheet { "sheet", pt = 64,
            Tappable { "fold", abs = true, anchor = "top", w = 320, h = 64,
                open = { w = 320, h = 64 }, folded = { w = "fill", h = 264 },  -- all that is left of the sheet
                Box { anchor = "top", dy = 26, w = 120, h = 12, radius = 6, fill = "line" } },
            Column { "choosing", w = "fill", gap = 28,
                OfferTitle(),
                Stack { "steps", w = "fill", interactive = false, Row { gap = 16,
                    several = { w = "fill" }, single = { w = 252 },
                    step("bodyStep", "TXT_STEP_BODY"), step("hairStep", "TXT_STEP_HAIR"),
                    step("clothesStep", "TXT_STEP_CLOTHES"), step("extraStep", "TXT_STEP_EXTRAS") } },
                OfferCells(),
                OfferConfirm() },
            Column { "confirmPanel", active = false, w = "fill", gap = 36,
                Heading { textKey = "TXT_DO_YOU_LIKE_IT" },
                Row { w = "fill", gap = 24,
                    Button { "no", style = "quiet", textKey = "TXT_LOOK_AGAIN", grow = 2 },
                    Button { "yes", textKey = "TXT_I_LIKE_IT", grow = 3, hotkey = "enter" } } } } },
    Toast { "itemChosenBadge", icon = "check", textKey = "TXT_LOOK_CHOSEN", anchor = "bottom", dy = -240 } }
