-- The window's real layout with sample values and the elements that other features add to it.
local shown, hidden = { active = true }, { active = false }
local samples = Layout "samples"
local function points(mood, count, rank)
    return { icon = { src = "interface/mood_" .. mood }, pointsLabel = count, titleLabel = rank }
end
local window = samples.speak(samples.fill(Layout "settings_window", {
    userID = "7F3K-22QD", button = { points("naughty", "4", "Newcomer"), points("hot", "7", "Newcomer"),
        points("romantic", "23", "Newcomer"), points("wealthy", "1", "Newcomer") },
    bestType = "Your best type: Romantic", favourites = shown, languageName = "English", languageFlag = { src = "interface/flag_en" },
    customization = hidden, copiedPopUp = hidden, restoredPopUp = hidden, nothingToRestorePopUp = hidden, requestSentPopUp = hidden,
    supportEmail = "support@example.com", appVersion = "Version 1.0" }), {
    TXT_SETTINGS = "Settings", TXT_MUSIC = "Music", TXT_SOUNDS = "Sounds", TXT_VIBRATION = "Vibration", TXT_DARK_WINDOWS = "Dark windows",
    TXT_LANGUAGE = "Language", TXT_CONTACT_US = "Write to us", TXT_HELP = "Help and questions",
    TXT_MANAGE_MEMBERSHIP = "Change or end a membership", TXT_RESTORE_PURCHASES = "Restore purchases",
    TXT_TERMS_OF_USE = "Terms of use", TXT_PRIVACY_POLICY = "Privacy", TXT_DO_NOT_SELL = "Don’t sell my data",
    TXT_DELETE_ACCOUNT = "Delete my account" })
local function turn_on(node)
    if node.setting then node.is_on = true end
    for i = 1, 99 do if type(node[i]) == "table" then turn_on(node[i]) end end
end
turn_on(window)
samples.find(window, "favourites")[2] = Layout "player_profile_favorite_books"
for _, name in ipairs { "subscriptionManagement", "buttonRestore", "termsOfUse", "privacyPolicy" } do
    local _, row = samples.find(window, name)
    row.active = true
end
window[#window + 1] = TabBar { on = 5 }
return window
