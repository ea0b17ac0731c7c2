-- The real layout of the phone, in the middle of a conversation.
local figures, samples = Layout "figures", Layout "samples"
local answer = samples.answer
return samples.fill(Layout "smartphone_window", {
    face = { src = figures.mia "surprised" }, name = "Mia", status = "on the night ferry", messages = { pb = 540 },
    message = { { state = "mine", text = "Are you on board?" }, { text = "He is here. On the upper deck, with the red suitcase." },
        { bubble = { active = false },
            photo = { { active = true, h = 430, place = { src = "places/harbour", view = "130 408 930 645" } } } },
        { state = "mine", text = "Does he know that you saw him?" }, { text = "He just waved at me." } },
    choices = { active = true }, ["0"] = answer("free", "Get off the ship. Now."), ["1"] = answer("free", "Wave back."),
    ["2"] = answer("paid", "Call the harbour police", "10") })
