-- An album of stamps: what is still out of reach is a dark place in it.
return ChallengesPage({ on = "achievementsButton" }, {
    Grid { "content", w = "fill", columns = 2, gap = { 24, 32 }, pt = 10, Stamp { "achievementView", template = true } } })
