-- The library at night, and the librarian. One step at a time is shown in front of them.
local function step(name) return with({ active = false }, Layout(name)) end

return Window { fill = "page",
    Pic { "background", src = "places/archive", w = "fill", h = "fill" },
    Stack { "humanContainer", w = "fill", h = "fill",
        Figure { "image", src = "interface/librarian_smile", h = 1500, dy = -370 },
        Figure { "alternative", src = "interface/host_leo", ratio = 640 / 560, h = 1280, dy = -370, active = false } },
    StepGround(370, 330),
    Stack { "steps", w = "fill", h = "fill",
        Stack { "stepWithSkip", w = "fill", h = "fill", active = false,
            Column { w = "fill", px = 48, pb = 64, anchor = "bottom",
                Speech { "dialog", motion = { kind = "slideIn", side = "down", seconds = .18, starts = "shown" } } },
            Tappable { "skipButton", w = "fill", h = "fill", hotkey = "space" } },
        step "onboarding_step_with_selection", step "onboarding_step_with_multiselect", step "onboarding_finding_book",
        step "onboarding_step_with_select_book" } }
