-- The questions of the onboarding.

-- Says that the first answer accepts the terms. Shown in the place of the later continue button.
function PolicyBlock(own)
    local function link(name, legal, textKey)
        return Tappable { name, legal = legal, h = "fill", min_h = 72,
            Text { style = "small", weight = 700, textKey = textKey, anchor = "left" } }
    end
    return Row(with({ "policyBlock", w = "fill", h = "fill", gap = 24, justify = "center",
        Text { style = "small", textKey = "TXT_CONTINUING_ACCEPTS", color = "on_page2" },
        Row { gap = 24, link("termsButton", "terms", "TXT_LINK_TERMS"), link("privacyButton", "privacy", "TXT_LINK_PRIVACY") } }, own))
end

-- The question, in the librarian's speech bubble.
function StepQuestion()
    return Speech { "dialog", hasNext = false, min_h = 0, pb = 44, motion = { kind = "scale", seconds = .3, starts = "shown" } }
end

-- An answer that the player can choose. It is "unusable" once the limit is reached.
function StepOption(own)
    return Tab(with({ template = true, flow = "row", radius = 36, edge_h = 10, shadow = answer_shadow,
        on = { fill = "deep", edge = "deep_edge", color = "on_deep" }, off = { fill = "paper", edge = "edge", color = "text" },
        unusable = { fill = "inlay", edge = "edge", color = "text2" } }, own))
end

-- Hides the lower part of the librarian: completely up to the height `solid`, and less and less above it.
function StepGround(solid, fading)
    return Stack { abs = true, safeArea = false, anchor = "bottom", w = "fill", h = solid + fading,
        Box { w = "fill", h = fading, fill = "page 0", fill2 = "page" },
        Box { w = "fill", h = solid + 1, anchor = "bottom", fill = "page" } }  -- overlaps by 1, so that no gap appears
end

-- A book as an answer, controlled by the class OnboardingBookPreview.
function OnboardingBook(own)
    return Stack(with({ w = "fill",
        Tappable { "readButton", flow = "row", w = "fill", h = 330, radius = 44, fill = "paper", color = "text", edge = "edge",
        edge_h = 10, shadow = answer_shadow, pl = 26, pr = 36, gap = 32, press = true,
        Pic { "image", w = 204, h = 272, radius = 18 },
        Column { grow = 1, gap = 4, Text { "bookNameLabel", style = "section", w = "fill", lines = 2 },
            Row { w = "fill", gap = 16, Text { "genresLabel", style = "small", weight = 700, color = "teal", grow = 1 },
                Text { style = "small", weight = 700, textKey = "TXT_READ_THIS" } },
            Text { "descriptionLabel", style = "small", w = "fill", lines = 2, dy = 8 } } } }, own))
end
