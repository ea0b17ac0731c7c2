-- Of the three panels one is shown.
local function panel(name, own) return Column(with({ name, w = "fill", gap = 28, active = false }, own)) end
return Window { dim = .4, blur = 9,
    Pic { "characterPicture", src = "interface/librarian_smile", view = "30 0 520 520", w = 920, h = 920, anchor = "bottom",
        dy = -360,
        motion = { kind = "slideIn", side = "right", distance = 1000, seconds = .5, starts = "shown" } },
    Row { w = "fill", px = 48, pt = 40, justify = "end", Round { "closeButton", icon = "close" } },
    Card { "popup", anchor = "bottom", dy = -64, motion = { kind = "scale", seconds = .26, starts = "shown" },
        panel("ratePopup", { active = true, Heading { text = "How do you like it here?" }, Stars { "starSelector" },
            Button { "noButton", style = "quiet", text = "Not now" } }),
        panel("sorryPopup", { Heading { text = "Thank you!" },
            Text { style = "text", w = "fill", text = "Was something missing? Tell us: under “You”, choose “Help and questions”." } }),
        panel("incentivePopup", { Heading { text = "Five! You’re very kind" },
            Row { "incentiveTextParent", w = "fill", gap = 24,
                Text { style = "text", grow = 1, text = "Will you say so in the store? For your trouble:" },
                Icon { src = "diamond", size = 80 }, Text { "counterText", style = "heading", text = "+20" } },
            Button { "incentiveButton", text = "", gap = 0,
                Text { "incentiveButtonText", style = "label", text = "Rate us in the store" } } }) } }
