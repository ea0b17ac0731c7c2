-- An album of stamps: what is still out of reach is a dark place in it.
local samples = {
    Stamp { type = "PremiumChoice", text = "Choose 25 answers for diamonds", waits = true },
    Stamp { type = "CompleteBooks", text = "Finish 3 books" },
    Stamp { type = "LoginConsequently", text = "30 days in a row", is_done = true },
    Stamp { type = "CompleteChapters", text = "Read 25 chapters" },
    Stamp { type = "PremiumOutfit", text = "Buy 3 outfits", state = "far" },
    Stamp { type = "MakePurchases", text = "Make a purchase", state = "far" },
}
return Window { fill = "page", Skyline(),
    Scroll { w = "fill", h = "fill", Column { w = "fill", px = 48, pt = 308, pb = 220,
        Grid { "content", w = "fill", columns = 2, gap = { 24, 32 },
            Stamp { "achievementView", template = true }, table.unpack(samples) } } },
    ChallengesHead { on = "achievementsButton", diamonds = "340", tickets = "3" },
    TabBar { on = 3 } }
