local function star(name) return Tappable {
    name, w = 140, h = 140, press = true, Icon { src = "star_empty", size = 104, anchor = "center" }
}
end

    return Window {
    dim = .4, blur = 9, Card {
        anchor = "bottom", dy = -64, Heading{textKey = "TXT_LEAVING_US_SOON"},
        Text{style = "text", textKey = "TXT_HOW_WAS_IT", w = "fill"},
        Row{w = "fill", justify = "between", star "1", star "2", star "3", star "4", star "5"},
        Field{"feedback", hintKey = "TXT_WHAT_WAS_MISSING"}, Row {
            w = "fill", gap = 24, Button{"closeButton", style = "quiet", textKey = "TXT_NOT_NOW", grow = 2}, Button {
                "submit", textKey = "TXT_SEND", grow = 3
            }
        }
    }
}
