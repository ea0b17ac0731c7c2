local figures = Layout "figures"
return Window { Scene { place = "theatre_stage", figure = figures.mia "surprised" },
    Row { pl = 48, pt = 40, Round { icon = "pause" } } }
