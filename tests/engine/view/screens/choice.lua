local figures = Layout "figures"
return Window {
    Scene { place = "cafe", figure = figures.noah "default" },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { "pause", icon = "pause" }, Wallet { diamonds = "340" } },
    Column { w = "fill", px = 48, pb = 64, gap = 22, anchor = "bottom",
        Narrator { text = "Noah lays an old key on the table." },
        Answer { text = "“Where did you find it?”" },
        Answer { text = "Take the key, and his hand", cost = { "diamond", "15" } },
        Answer { text = "“That is not mine.”", cost = { "advertisement", "Ad" } } } }
