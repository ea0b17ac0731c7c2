local figures = Layout "figures"
return Window { Scene { place = "street_evening", figure = figures.adam "smile" },
    Row { pl = 48, pt = 40, Round { icon = "pause" } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", Speech { speaker = "Adam",
        text = "You kept the umbrella. After three years, you still carry it on days without a single cloud." } } }
