return Scene { place = "rooftop" }
