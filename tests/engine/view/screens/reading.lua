-- The real layout of a story while a character speaks.
local figures = Layout "figures"
return Window { Scene { place = "street_evening", figure = figures.adam "smile" },
    (Layout "samples").fill(Layout "dialog_system", { speech = { { active = true, speaker = "Adam",
        text = "You kept the umbrella. After three years, you still carry it on days without a single cloud." } } }),
    Layout "top_panel_dialog" }
