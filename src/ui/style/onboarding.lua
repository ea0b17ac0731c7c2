-- The first questions.

-- What one accepts with the first answer; it stands where the button to go on will be.
function PolicyBlock(own)
    local function link(name, legal, text)
        return Tappable { name, legal = legal, h = "fill", Text { style = "small", weight = 700, text = text .. " ›", anchor = "left" } }
    end
    return Row(with({ "policyBlock", w = "fill", h = "fill", gap = 24, justify = "center",
        Text { style = "small", text = "By choosing you accept", color = "on_page2" },
        link("termsButton", "terms", "Terms"), link("privacyButton", "privacy", "Privacy") }, own))
end
