-- Achievements and challenges.

-- An achievement as a postage stamp. Controlled by the class AchievementView, which sets two states: the one named
-- after its TypeOfAchievement, then `near` or `far`. Elements: frame, background, rays, character, title, ribbon,
-- incompleteBadge, hearts.
local stamps = {
    PremiumChoice = { "#1d4a54", "#24666a", "diamonds_2", 190 }, PremiumOutfit = { "#7a3b52", "#8d4b60", "dress", 170 },
    MakePurchases = { "#2f5a4e", "#3a6c5c", "diamonds_3", 190 }, LoginConsequently = { "#4d4460", "#5f5476", "calendar", 160 },
    CompleteBooks = { "#d39a55", "#e0b06a", "books", 160 }, CompleteChapters = { "#c98a8a", "#d8a09a", "book", 180 },
}
function Stamp(own)
    local kind, state = take(own, "type", "PremiumChoice"), take(own, "state", "near")
    local function looks(near, far, own) return with_states({ near = near, far = far }, state, own) end
    local function of(read)
        local states = {}
        for name, stamp in pairs(stamps) do states[name] = read(stamp) end
        return with_states(states, kind)
    end
    local picture = Stack(with(of(function(s) return { fill = s[1] } end), looks({}, { fill = "#16252f" }, {
        "background", w = 424, h = 236, clip = true,
        Pic(with(of(function(s) return { tint = s[2] } end), looks({}, { tint = "#1b2d39" }, {
            "rays", src = "ui/stamp_rays", w = 424, h = 236 }))),
        Pic(with(of(function(s) return { src = "interface/" .. s[3], w = s[4], h = s[4] } end),
            looks({ tint = "#ffffff" }, { tint = "#4a6472" }, { "character", fit = "contain", anchor = "center" }))) })))
    return Tappable(looks({ color = "text" }, { color = "on_page2" }, with({ w = 480, h = 424, press = true,
        Pic(looks({ tint = "edge" }, { tint = "page_edge" }, { src = "ui/stamp", w = 480, h = 416, dy = 8 })),
        Pic(looks({ tint = "paper" }, { tint = "page_card" }, { "frame", src = "ui/stamp", w = 480, h = 416 })),
        Column { w = "fill", p = 28, gap = 10, picture, Column { w = "fill", h = 104, px = 26, justify = "center",
            Text { "title", style = "strong", size = 40, line = 48, text = take(own, "text"), w = "fill", text_align = "center" } } },
        Pic { "ribbon", src = "ui/postmark", tint = "#f6ead6", w = 180, h = 116, turn = -12, abs = true, anchor = "top right",
            dx = -34, dy = 34, active = take(own, "is_done", false) },
        Icon(looks({ active = false }, { active = true }, { "incompleteBadge", src = "lock", dark = true, size = 52, abs = true,
            anchor = "top right", dx = -44, dy = 42 })),
        -- An icon instead of "Claim", because the title below already names the next goal.
        Row { "hearts", h = 64, px = 14, radius = 18, fill = "lamp", active = take(own, "waits", false),
            abs = true, anchor = "top left", dx = 28, dy = -14, Icon { src = "gift", size = 48 } } }, own)))
end

-- A challenge as a row, controlled by the class NewChallengeView. Its states are the values of ChallengeViewState. The
-- reward or `collectBut` is on the right. extra = "adButton" or extra = "button", which allows notifications, adds that
-- button above the reward. Other elements: challengeImg, descriptionLabel, progressBar, progressLabel, prize,
-- rewardClaimedPanel, and the stars around a reward that was just taken.
local challenge_icons = { MakeFreeChoice = "chat", MakePremiumChoice = "diamond", CompleteChapter = "book", ReadChapterInBooks = "books",
    ChangeOutfit = "dress", ChangeHairstyle = "comb", ComeBackToTheGame = "calendar", LoginForDays = "calendar",
    WatchRewardedAd = "advertisement", PushNotificationAllowed = "bell", ReadMinutes = "clock", Milestone = "trophy" }
local function challenge_pictures()
    local states = {}
    for kind, icon in pairs(challenge_icons) do
        local light = light_form(icon)
        states[kind] = { src = "interface/" .. icon, dark_src = light }
    end
    return states
end
function ChallengeView(own)
    local icon, done, all = take(own, "icon"), take(own, "done", 0), take(own, "all", 1)
    local state = take(own, "state", done == all and "Active" or "Progress")
    local states = { Active = {}, Progress = {}, Passive = {} }
    local function looks(usual, passive, own)
        return with_states({ Active = usual, Progress = usual, Passive = passive }, state, own)
    end
    local function only(where, own) return shown_in(where, states, state, own) end
    local function star(x, y, size)
        return Pic { src = "effects/spark", abs = true, dx = x, dy = y, w = size, h = size,
            motion = { kind = "scale", from = 1, to = 0, seconds = .6, starts = "shown" } }
    end
    local extra = take(own, "extra")
    local function more(name, text, key)
        return Button { name, style = "deep", type = "strong", text = text, textKey = key, h = 100, px = 12,
            active = name == extra }
    end
    return Row(looks({ fill = "paper", edge = "edge", color = "text" },
        { fill = "page_card", edge = "page_edge", color = "on_page2" },
        with({ w = "fill", min_h = 168, radius = 40, edge_h = 10, px = 36, py = 20, gap = 28,
            Icon(with(challenge_pictures(), looks({ opacity = 1 }, { opacity = .5 }, { "challengeImg", src = icon, size = 84 }))),
            Column { grow = 1, gap = 14,
                Text { "descriptionLabel", style = "strong", size = 44, text = take(own, "text"), w = "fill" },
                Row(only("Active Progress", { w = "fill", gap = 20,
                    Progress { "progressBar", filled = done / all, grow = 1 },
                    Text { "progressLabel", style = "small", color = "text2", text = done .. " / " .. all } })) },
            Column { w = 216, gap = 4, align = "center", more("adButton", "Watch", "TXT_CHALLENGE_WATCH"),
                more("button", "Allow", "TXT_CHALLENGE_ALLOW"),
                Prize(only("Progress", { "prize", size = 52, style = "strong", h = 60 })),
                Button(only("Active", { "collectBut", text = "Take", textKey = "TXT_CHALLENGE_TAKE", h = 116, px = 16 })),
                Icon(only("Passive", { "rewardClaimedPanel", src = "check", dark = true, size = 72 })),
                Stack { "stars", abs = true, anchor = "center", w = 216, h = 116, active = false, blocks = false,
                    star(-24, 40, 90), star(70, -34, 64), star(150, 30, 110) } } }, own)))
end

-- A card with a progress bar and a chest at each milestone: PrizeTrack { filled = .5, { picture = "small", size = 170,
-- number = "3", at = .25, reached = true }, … }. Each chest is controlled by the class MilestoneChallenge and has the
-- states `reached`, `waiting` and `taken`.
function PrizeTrack(own)
    local name = type(own[1]) == "string" and take(own, 1)
    local track = { w = "fill", h = 316, PageProgress { "progressBar", filled = take(own, "filled"), h = 18, dy = 271 } }
    local prizes = {}
    for i = 1, 4 do prizes[#prizes + 1] = type(own[i]) == "table" and own[i] or nil end
    for i, prize in ipairs(prizes) do
        local states = { reached = { fill = "lamp", color = "on_lamp" }, waiting = { fill = "page_track", color = "on_page" },
            taken = { fill = "page_track", color = "on_page2" } }
        local chest = { reached = { opacity = 1 }, waiting = { opacity = 1 }, taken = { opacity = .35 } }
        track[i + 1] = Tappable { "milestone" .. i, flow = "column", w = 240, h = 316, align = "center", justify = "end", gap = 10,
            dx = 896 * (prize.at or 0) - 120, press = true,
            Icon(with(chest, { "buttonImage", src = "chest_" .. prize.picture, size = prize.size, fy = 1,
                loop = { kind = "scale", from = 1, to = 1.06, seconds = .5, swing = true } })),
            Row(with_states(states, prize.reached and "reached" or "waiting", { w = 72, h = 72, radius = 36, justify = "center",
                border = "page_card", border_w = 8, Text { "amountLabel", style = "strong", size = 36, text = prize.number } })) }
    end
    return Column { name or nil, w = "fill", radius = 44, fill = "page_card", px = 44, pt = 36, pb = 40, Stack(track) }
end

-- The header of the challenges and achievements pages. Its tabs switch between the two or, while the player is reading
-- a chapter, between challenges and offers. Elements: topBar with challengesButton and achievementsButton; readingBar
-- with challengesButton and rewardsButton; closeButton.
function ChallengesHead(own)
    local on = take(own, "on")
    local has_achievements = on ~= "rewardsButton"
    local function bar(name, other, text, key)
        local function tab(tab_name, label, label_key)
            return { tab_name, text = label, textKey = label_key, is_on = tab_name == on }
        end
        return Stack { name, w = "fill", active = false, Choice { group = name, w = "fill", radius = 38, dark = true,
            tab("challengesButton", "Current", "TXT_CHALLENGES_TAB"), tab(other, text, key) } }
    end
    return Column(with({ w = "fill", px = 48, pt = 40, gap = 28, leadsOn = true,
        PageHead { text = "Challenges", textKey = take(own, "textKey", "TXT_CHALLENGES"), diamonds = "", tickets = "" },
        Stack { "bars", w = "fill", has_achievements and bar("topBar", "achievementsButton", "Achievements", "TXT_ACHIEVEMENTS"),
            bar("readingBar", "rewardsButton", "Rewards", "TXT_TAB_REWARDS") } }, own))
end

-- A menu page with that header: ChallengesPage({ on = "challengesButton" }, …)
function ChallengesPage(head, content)
    return Window { fill = "page", Pic { src = "ui/skyline", w = "fill", h = 172, fy = 0 }, Column { w = "fill", h = "fill",
        Stack { w = "fill", min_h = 200, pb = 28, ChallengesHead(head) },
        Scroll { "scrollRect", w = "fill", grow = 1,
            Column(with({ "viewport", w = "fill", px = 48, pt = 4, pb = 232, gap = 28 }, content)) } } }
end
