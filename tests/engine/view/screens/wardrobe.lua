-- The real layout of the wardrobe, with clothes to choose from.
local figures, samples = Layout "figures", Layout "samples"
local shown, hidden = { active = true }, { active = false }
local function cloth(garment, price, state)
    return { state = state or "idle", thing = { src = "hero_main/main_" .. garment, view = "24 340 530 542" },
        diamond = price and shown or hidden, owned = price and hidden or shown, price = price or "Yours" }
end
return samples.fill(Layout "customization_window_v2", {
    background = { src = "places/flat_morning", view = "230 0 980 1742" }, diamonds = "340", wallet = shown,
    page = { { picture = { src = figures.main { skin = "latino", mood = "smile", hair = "updo", garment = "evening_emerald",
        extra = "main_necklace" } } } },
    bodyStep = "Body", hairStep = "Hair", clothesStep = { text = "Clothes", is_on = true }, extraStep = "Extras",
    counter = "2 OF 4", title = "An evening at the theatre",
    cell = { cloth "casual", cloth("evening_emerald", "20", "chosen"), cloth("dress_red", "15"), cloth "coat_grey" },
    confirmFree = hidden, confirmPaid = { { active = true, text = "Wear the green one", price = "20" } } })
