-- The library at night, and the librarian. One step at a time stands in front of them.
local function step(name, is_shown)
    local panel = Layout(name)
    panel.active = is_shown or false
    return panel
end
return Window { fill = "page",
    Pic { "background", src = "places/archive", w = "fill", h = "fill" },
    Pic { "humanContainer", src = "interface/librarian_smile", fit = "contain", w = 840, h = 1500, anchor = "top", dy = 50 },
    Stack { "stepWithSkip", w = "fill", h = "fill", active = false,
        Column { w = "fill", px = 48, pb = 64, anchor = "bottom",
            Speech { "dialog", speaker = "Librarian", text = "Good evening. You’re letting the rain in. Do come closer." } },
        Tappable { "skipButton", w = "fill", h = "fill", hotkey = "space" } },
    step("onboarding_step_with_selection", true), step "onboarding_step_with_multiselect", step "onboarding_finding_book",
    step "onboarding_step_with_select_book" }
