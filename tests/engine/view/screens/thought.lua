local figures = Layout "figures"
return Window { Scene { place = "flat_night", figure = figures.main { mood = "sad" } },
    Row { pl = 48, pt = 40, Round { icon = "pause" } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", Thought {
        text = "If I read his letter tonight, I shall have to answer it tomorrow." } } }
