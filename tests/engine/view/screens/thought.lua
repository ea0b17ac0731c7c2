-- The real layout of a story while the heroine thinks.
local figures = Layout "figures"
return Window { Scene { place = "flat_night", figure = figures.main { mood = "sad" } },
    (Layout "samples").fill(Layout "dialog_system", { thought = { { active = true,
        text = "If I read his letter tonight, I shall have to answer it tomorrow." } } }),
    Layout "top_panel_dialog" }
