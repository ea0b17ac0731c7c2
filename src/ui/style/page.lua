-- Pieces of the page and of windows.

function Badge(own)
    return Row(with({ h = 56, px = 20, radius = 18, fill = "lamp",
        Text { style = "caps", text = take(own, "text"), textKey = take(own, "textKey") } }, own))
end

-- What the player owns. Elements: tickets, diamonds.
function Wallet(own)
    local diamonds, tickets = take(own, "diamonds"), take(own, "tickets")
    local function amount(icon, size, name, text)
        return Row { gap = 12, Icon { src = icon, size = size, dark = true }, Text { name, style = "strong", text = text } }
    end
    return Row(with({ gap = 32, h = 104, px = 30, radius = 34, fill = "page_card", edge = "page_edge",
        tickets and amount("ticket", 52, "tickets", tickets),
        diamonds and amount("diamond", 50, "diamonds", diamonds) }, own))
end

-- A short message at the upper edge.
function Toast(own)
    return Row(with({ h = 112, px = 36, gap = 22, radius = 36, fill = "paper", edge = "edge", shadow = paper_shadow,
        Icon { "icon", src = take(own, "icon") }, Text { "text", style = "strong", text = take(own, "text") } }, own))
end
