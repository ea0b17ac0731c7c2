-- Up to three books to choose from. The whole card of a book is the button.
local function book(name, place)
    return Stack { name, w = "fill", active = false,
        motion = { kind = "slideIn", side = "right", distance = 1040, seconds = .75, delay = .4 * place, starts = "shown" },
        OnboardingBook {} }
end

return Window { "stepWithSelectBook",
    StepGround(1020, 420),
    Column { "items", w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 22,
        Speech { "dialog", hasNext = false, min_h = 0, pb = 44 }, book("1", 0), book("2", 1), book("3", 2) } }
