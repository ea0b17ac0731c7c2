-- An album of stamps. An achievement without any reached goal is a dark place in it.
return ChallengesPage({ on = "achievementsButton" }, {
    Grid { "content", w = "fill", columns = 2, gap = { 24, 32 }, pt = 10, Stamp { "achievementView", template = true } } })
