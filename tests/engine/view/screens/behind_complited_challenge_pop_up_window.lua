local figures = Layout "figures"
return Window { Scene { place = "platform", figure = figures.adam "surprised" },
    Row { pl = 48, pt = 40, Round { icon = "pause" } },
    Column { anchor = "top right", dy = 744, align = "end", Layout "onboarding_challenges_floating_button" },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", Speech { speaker = "Adam", text = "That’s my grandmother’s photograph. She never told anybody where it was taken." } } }
