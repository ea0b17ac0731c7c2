local function section(heading, text, name)
    return Column { name, template = name and true, w = "fill", gap = 8,
        Text { "heading", style = "section", text = heading, w = "fill" }, Text { "text", style = "text", text = text, w = "fill" } }
end

-- Samples: the class makes the sections from their template.
local sections = {
    section("What we keep", "Your place in every book, your choices, looks and names. Your diamonds, tickets and purchases. "
        .. "All of it lies under a number, not under your name."),
    section("Where it lies", "For now, in a folder on this device. Nothing of it leaves the house."),
    section("What we count", "Which pages you open and which buttons you press, so that we see where readers get lost."),
    section("Who learns of it", "Nobody. Even the advertisers are made up, for now."),
    section("What you write to us", "Your address, your letter, and the short list that you see below it before you send it. "
        .. "Whoever signs up for our letters leaves an address with the account."),
    section("How it ends", "You can ask us to delete your account at any time: under “You”, choose “Delete my account”.") }

return Window { fill = "page", Skyline(),
    Row { w = "fill", px = 48, pt = 40, gap = 28, Round { "closeButton", icon = "back" },
        Text { "title", style = "heading", text = "Privacy", grow = 1 } },
    Scroll { w = 984, h = 1712, anchor = "top", dy = 172, px = 52, pt = 44, pb = 84, gap = 36, radius = 44, fill = "paper",
        edge = "edge",
        edge_h = 10, color = "text", Column { "page", w = "fill", gap = 36, section("", "", "section"), table.unpack(sections) },
        -- For the page about the sale of data. It works once the end has been seen.
        Button { "acceptButton", active = false, is_enabled = false, style = "deep", text = "Don’t sell my data" } },
    Toast { "popup", active = false, icon = "check", text = "Your data isn’t sold", anchor = "top", dy = 48 } }
