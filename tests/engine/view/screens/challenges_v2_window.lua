-- A block for each category, with the time that is left. Without premium access the first one shows its cover only: the looks
-- `covered` and `open`.
local function category(own)
    local covered, states = own.covered, { covered = {}, open = {} }
    local function inside(piece) return shown_in("open", states, covered and "covered" or "open", piece) end
    local rows = { "challengesParent", w = "fill", gap = 20, ChallengeView { "challengeView", template = true } }
    return Column { own[1], w = "fill", gap = 22, active = own.active, covered,
        Row(inside { w = "fill", justify = "between", Text { style = "section", text = own.title },
            Row { "timer", gap = 12, Icon { src = "clock", size = 44, dark = true },
                Text { "timerText", style = "small", text = own.time, color = "on_page2" } } }),
        own.track, Column(inside(with(rows, own.samples or {}))) }
end
local blocker = Row { "premiumChallengesBlocker", w = "fill", radius = 44, fill = "member", edge = "member_edge", edge_h = 10,
    pl = 44, pr = 36, py = 34, gap = 24, covered = { active = true }, open = { active = false },
    Icon { src = "crown", size = 92 },
    Column { grow = 1, Text { style = "section", text = "Two more for members" },
        Text { style = "small", text = "Up to 40 diamonds a week" } },
    Button { "subscribeButton", style = "lamp", type = "strong", text = "See how", w = "fit", h = 112 } }
local chests = PrizeTrack { filled = .48, { picture = "small", size = 170, number = "3", at = .25, reached = true },
    { picture = "middle", size = 204, number = "7", at = .56 }, { picture = "large", size = 240, number = "12", at = .9 } }

return Window { fill = "page", Skyline(),
    Scroll { "viewport", w = "fill", h = "fill", Column { "challengesHolder", w = "fill", px = 48, pt = 312, pb = 220, gap = 40,
        category { "premiumCategoryView", title = "For members", time = "4 days left", covered = blocker },
        category { "dailyCategoryView", title = "Today", time = "new ones in 6 h", samples = {
            ChallengeView { icon = "books", text = "Read two chapters", done = 2, all = 2, amount = "5" },
            ChallengeView { icon = "chat", text = "Give five free answers", done = 3, all = 5, amount = "5" },
            ChallengeView { icon = "diamond", text = "Pay for one answer", done = 0, all = 1, amount = "5" },
            ChallengeView { icon = "clock", text = "Read for a quarter of an hour", state = "Passive" } } },
        category { "weeklyCategoryView", title = "This week", time = "4 days left", track = chests, samples = {
            ChallengeView { icon = "calendar", text = "Come on five days", done = 2, all = 5, amount = "5" },
            ChallengeView { icon = "books", text = "2 chapters each of 2 books", done = 1, all = 2, amount = "5" } } },
        category { "onboardingCategoryView", title = "Your first days", time = "2 days left", active = false } } },
    ChallengesHead { on = "challengesButton", diamonds = "340", tickets = "3" },
    TabBar { on = 3 } }
