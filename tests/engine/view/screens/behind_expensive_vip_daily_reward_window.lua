local figures = Layout "figures"
return Scene { place = "cafe", figure = figures.noah "flirty" }
