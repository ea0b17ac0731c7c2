-- Buttons. A button that costs something looks like a ticket: two boxes without a gap, whose rounded corners form
-- notches. The right box is the stub with the price.
local looks = {
    primary = { fill = "red", edge = "red_edge", pressed = "red_pressed" },
    quiet = { fill = "inlay", edge = "edge", pressed = "line" },
    deep = { fill = "deep", edge = "deep_edge", pressed = "deep_edge" },
    paper = { fill = "paper", edge = "edge", pressed = "line" },
    page = { fill = "page_card", edge = "page_edge", pressed = "page_edge" },
    ghost = { fill = "on_page .14", edge = "#00000066", color = "on_page" },
    lamp = { fill = "lamp", edge = "lamp_edge", pressed = "lamp_edge" },
}
local on_dark = { primary = true, deep = true, page = true, ghost = true }

local function look(style)
    local found = looks[style]
    if not found then error("no such button style: " .. tostring(style), 3) end
    return with(found, { edge_h = 10, radius = 36, color = found.color or inks[found.fill],
        enabled = { fill = found.fill, edge = found.edge, edge_h = 10, color = found.color or inks[found.fill] },
        disabled = { fill = "inlay", edge = "inlay", edge_h = 10, color = "text2" } })
end

local button = Button
local behaviour = { press = true }

-- The stub of a ticket. Its text is called "price". Without an icon, the price is an amount of money.
function Stub(own)
    local icon = take(own, "icon")
    local ad = icon == "advertisement"
    return Row(with({ w = 204, h = "fill", gap = ad and 8 or 12, justify = "center", radius = 36, edge_h = 10,
        fill = ad and "inlay" or "lamp", edge = ad and "edge" or "lamp_edge",
        Icon { "priceIcon", src = icon, size = ad and 48 or 58, active = icon ~= nil },
        Text { "price", style = ad and "strong" or "label", text = take(own, "text"), textKey = take(own, "textKey") } }, own))
end

-- The perforation between a ticket and its stub. It belongs to the element that is drawn last: Joint { beside = 204 }
-- in a ticket with a stub of that width on the right, Joint {} in a stub below the ticket.
function Joint(own)
    local beside = take(own, "beside")
    local dots = beside and { flow = "column", anchor = "right", dx = 4 - beside, w = 8, h = "fill", pt = 38, pb = 46 }
        or { flow = "row", anchor = "top", dy = -4, w = "fill", h = 8, px = 44 }
    for i = 1, take(own, "holes", beside and 5 or 22) do dots[i] = Box { w = 8, h = 8, radius = 4, fill = "#14222f8c" } end
    return Box(with(with(dots, { abs = true, justify = "between", blocks = false }), own))
end

-- A plain button, or a ticket if it has a cost. No key pays, because players press Enter without reading the price.
local function pressable(outer, face, cost)
    if not cost then return button(with(with(face, behaviour), outer)) end
    if cost[1] ~= "advertisement" then outer.hotkey = nil end
    face.w, face.h, face.grow, face.shadow = nil, "fill", 1, nil
    -- The perforation is part of the stub, which is hidden for players who pay nothing.
    return button(with({ flow = "row", radius = 36, Row(face), Stub { "stub", icon = cost[1], text = cost[2],
        textKey = cost.textKey, Joint { beside = 204, anchor = "left", dx = -4 } } }, with(behaviour, outer)))
end

-- Button { "confirm", style = "primary", text = "Keep reading", icon = "play", cost = { "ticket", "1" } }
function Button(own)
    local style, icon, size = take(own, "style", "primary"), take(own, "icon"), take(own, "icon_size", 56)
    local cost = take(own, "cost")
    local label = Text { style = take(own, "type", "label"), text = take(own, "text"), textKey = take(own, "textKey"),
        text_align = "center" }
    local face = with(look(style), { flow = "row", gap = 20, px = 32, justify = "center",
        icon and Icon { src = icon, size = size, dark = on_dark[style], plain = style == "lamp" }, label })
    return pressable(with({ w = "fill", h = 144 }, own), face, cost)
end

-- Answer { "answer", text = "…", cost = { "diamond", "15" } }: light if it is free, petrol if it costs diamonds.
function Answer(own)
    local cost = take(own, "cost")
    local paid = cost and cost[1] ~= "advertisement"
    local face = with(look(paid and "deep" or "paper"), { flow = "row", px = 44, py = 22, min_h = own.min_h or 152,
        Text { style = take(own, "type", "answer"), text = take(own, "text"), grow = 1 } })
    return pressable(with({ w = "fill", min_h = 152, shadow = answer_shadow }, own), face, cost)
end

-- A place for an answer whose cost isn't known yet. It has a variant for each kind of cost, and `DialogAnswerButton`
-- shows the right one. piece: the function that builds a variant, by default `Answer`.
function AnswerPlace(own)
    local piece = take(own, "piece", Answer)
    return Stack(with({ w = "fill", active = false, piece { "free" }, piece { "paid", cost = { "diamond", "" } },
        piece { "rewarded", cost = { "advertisement", textKey = "TXT_AD" } },
        Badge { "tip", abs = true, anchor = "top left", dx = 44, dy = -44 } }, own))
end

-- A round button with an icon only: back, close, pause, home, heart.
function Round(own)
    return button(with(with(look "page", behaviour), with({ flow = "stack", w = 112, h = 104, radius = 34, edge_h = 8,
        disabled = { fill = "page_card", edge = "page_card" },
        Icon { src = take(own, "icon"), size = 56, dark = true, anchor = "center" } }, own)))
end

-- A tappable element without a look of its own, such as a cover, a row or the whole screen.
function Tappable(own) return button(with({ flow = "stack" }, own)) end
