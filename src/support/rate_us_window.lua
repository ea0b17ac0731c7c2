-- Only one of the three panels is visible.
local function panel(name, own) return Column(with({ name, w = "fill", gap = 28, active = false }, own)) end
return Window { dim = .4, blur = 9, appearSeconds = .52,
    Pic { "characterPicture", src = "interface/librarian_smile", view = "30 0 520 520", w = 920, h = 920, anchor = "bottom",
        dy = -360,
        motion = { kind = "slideIn", side = "right", distance = 1000, seconds = .52, delay = .26, starts = "shown" } },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close",
        motion = { kind = "fade", seconds = .26, delay = .26, starts = "shown" } } },
    Card { "popup", anchor = "bottom", dy = -64, motion = { kind = "scale", seconds = .26, delay = .26, starts = "shown" },
        panel("ratePopup", { active = true, Heading { textKey = "TXT_RATE_QUESTION" }, Stars { "starSelector" },
            Button { "noButton", style = "quiet", textKey = "TXT_NOT_NOW" } }),
        panel("sorryPopup", { Heading { textKey = "TXT_RATE_THANKS" },
            Text { style = "text", w = "fill", textKey = "TXT_RATE_TELL_US" } }),
        panel("incentivePopup", { Heading { textKey = "TXT_RATE_KIND" },
            Row { "incentiveTextParent", w = "fill", gap = 24,
                Text { style = "text", grow = 1, textKey = "TXT_RATE_IN_STORE" },
                Icon { src = "diamond", size = 80 }, Text { "counterText", style = "heading" } },
            Button { "incentiveButton", text = "", gap = 0,
                Text { "incentiveButtonText", style = "label", textKey = "TXT_RATE_STORE_BUTTON" } } }) } }
