-- The colors of the light and the dark theme. The page (library, tab bar) is dark in both.
colors = {
    page = "#14222f", bar = "#0f1b26", page_card = "#1f3543", page_edge = "#0c1620", page_line = "#2f4a57",
    page_track = "#38505d", on_page = "#f6ead6", on_page2 = "#c3b8ad",
    member = "#6d2434", member_edge = "#3f1322",

    paper = { "#fbf2e1", "#20343f" }, inlay = { "#f0e2c8", "#2c4551" },
    edge = { "#cdb48e", "#101e27" }, line = { "#e2cfae", "#3a5562" },
    text = { "#14222f", "#f6ead6" }, text2 = { "#654c5c", "#c9bcae" },

    red = { "#cf3323", "#c93122" }, red_edge = { "#8f1c29", "#7a1722" }, red_pressed = { "#a8232d", "#982028" },
    on_red = "#fff6e6", red_text = { "#b92a1e", "#ff9a80" }, mark = { "#dc3b2a", "#e5543f" },
    deep = { "#1f4a54", "#3a6570" }, deep_edge = { "#122f38", "#142c35" }, on_deep = { "#fbf2e1", "#fff6e6" },
    lamp = { "#ffc978", "#e9b267" }, lamp_edge = { "#c98a4b", "#9a6636" }, on_lamp = { "#3a1f1a", "#2a1714" },
    teal = { "#24746f", "#6fbdb2" },
    thought = { "#e8dae6", "#372f47" }, thought_edge = { "#a98ba9", "#1d182b" },

    veil = { "#0c1620", "#060c12" }, phone = "#0c1620", phone_edge = "#050b11", none = "#00000000",
}

-- The text color for each background. A text without its own color uses that of the box around it.
inks = {
    page = "on_page", bar = "on_page", page_card = "on_page", phone = "on_page", member = "on_page",
    paper = "text", inlay = "text", thought = "text",
    red = "on_red", deep = "on_deep", lamp = "on_lamp",
}
