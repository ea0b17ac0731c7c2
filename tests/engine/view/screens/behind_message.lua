local figures = Layout "figures"
return Scene { place = "park_river", figure = figures.mia "sad" }
