-- The first questions.

-- What one accepts with the first answer; it stands where the button to go on will be.
function PolicyBlock(own)
    local function link(name, legal, textKey)
        return Tappable { name, legal = legal, h = "fill", min_h = 72,
            Text { style = "small", weight = 700, textKey = textKey, anchor = "left" } }
    end
    return Row(with({ "policyBlock", w = "fill", h = "fill", gap = 24, justify = "center",
        Text { style = "small", textKey = "TXT_CHOOSING_ACCEPTS", color = "on_page2" },
        Row { gap = 24, link("termsButton", "terms", "TXT_LINK_TERMS"), link("privacyButton", "privacy", "TXT_LINK_PRIVACY") } }, own))
end
