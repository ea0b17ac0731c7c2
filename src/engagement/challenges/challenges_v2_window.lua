-- A block for each category, with the remaining time. Without premium access, the premium block shows only its cover:
-- the states `covered` and `open`.
local function category(own)
    local covered, states = own.covered, { covered = {}, open = {} }
    local function inside(piece) return shown_in(covered and "open" or "open covered", states, "open", piece) end
    return Column { own[1], w = "fill", gap = 22, active = false, covered,
        Row(inside { w = "fill", justify = "between", Text { style = "section", textKey = own.title },
            Row { "timer", gap = 12, Icon { src = "clock", size = 44, dark = true },
                Text { "timerText", style = "small", countdown = { adaptive = true }, color = "on_page2" } } }),
        own.track, Column(inside { "challengesParent", w = "fill", gap = 20, ChallengeView { "challengeView", template = true } }) }
end
local blocker = Row { "premiumChallengesBlocker", w = "fill", radius = 44, fill = "member", edge = "member_edge", edge_h = 10,
    pl = 44, pr = 36, py = 34, gap = 24, covered = { active = true }, open = { active = false },
    Icon { src = "crown", size = 92 },
    Column { grow = 1, Text { style = "section", textKey = "TXT_CHALLENGES_COVERED", w = "fill" },
        Text { style = "small", textKey = "TXT_CHALLENGES_COVERED_INFO", w = "fill" } },
    Button { "subscribeButton", style = "lamp", type = "strong", textKey = "TXT_CHALLENGES_COVERED_OPEN", w = "fit", h = 112 } }
local chests = PrizeTrack { "milestones", { picture = "small", size = 170 }, { picture = "middle", size = 204 }, { picture = "large", size = 240 } }

return ChallengesPage({ on = "challengesButton" }, { gap = 40,
    category { "onboardingCategoryView", title = "TXT_CHALLENGES_FIRST_DAYS" },
    category { "premiumCategoryView", title = "TXT_CHALLENGES_MEMBERS", covered = blocker },
    category { "dailyCategoryView", title = "TXT_CHALLENGES_TODAY" },
    category { "weeklyCategoryView", title = "TXT_CHALLENGES_WEEK", track = chests } })
