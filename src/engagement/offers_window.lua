-- A row of the list. Rows without a current offer are hidden.
local function row(name, picture, title, text, label, primary)
    picture.abs = true
    return Row { name, w = "fill", min_h = 360, radius = 44, fill = "page_card", edge = "page_edge", edge_h = 10, clip = true, gap = 36, pr = 40,
        Stack { w = 372, h = "fill", clip = true, picture },
        Column { grow = 1, py = 20, gap = 6, Text { style = "section", textKey = title, w = "fill" },
            Text { "info", textKey = text, color = "on_page2", w = "fill", line = 52 }, Space(14),
            Button { "button", style = primary and "primary" or "deep", textKey = label, h = 120, px = 16 } } }
end
local function ground(fill, ...) return Stack { w = "fill", h = "fill", fill = fill, ... } end
return ChallengesPage({ on = "rewardsButton", textKey = "TXT_TAB_REWARDS" }, {
    row("dailySpin", Pic { src = "ui/wheel", w = 560, h = 560, dx = -230, dy = -88 }, "TXT_OFFERS_SPIN",
        "TXT_OFFERS_SPIN_INFO", "TXT_OFFERS_SPIN_OPEN", true),
    row("dailyRewards", ground("#6d3a48", Box { w = 300, h = 300, radius = 150, fill = "#d39a55", anchor = "center" },
        Pic { src = "interface/chest_middle", w = 320, h = 320, fit = "contain", anchor = "center" }), "TXT_WEEK_TITLE",
        "TXT_OFFERS_WEEK_INFO", "TXT_OFFERS_WEEK_OPEN"),
    row("becomeMember", ground("member", Pic { src = "interface/librarian_smile", view = "130 10 330 333", w = 372, h = 375 }),
        "TXT_OFFERS_CLUB", "TXT_OFFERS_CLUB_INFO", "TXT_OFFERS_CLUB_OPEN"),
    row("followUs", Pic { src = "interface/loading_1", view = "230 420 640 645", w = 372, h = 375 }, "TXT_OFFERS_FOLLOW",
        "TXT_OFFERS_FOLLOW_INFO", "TXT_OFFERS_FOLLOW_OPEN"),
    row("emailOffer", ground("deep", Pic { src = "interface/mail_light", w = 190, h = 190, fit = "contain", anchor = "center" }),
        "TXT_OFFERS_LETTERS", "TXT_OFFERS_LETTERS_INFO", "TXT_OFFERS_LETTERS_OPEN") })
