-- Boxes and how they arrange their children.

-- Merges two boxes: attributes of `own` override those of `base`, and the children of both are kept.
function with(base, own)
    local result, place = {}, 0
    for _, from in ipairs { base, own } do
        local last = 0
        for key, value in pairs(from) do
            if math.type(key) == "integer" then last = math.max(last, key) else result[key] = value end
        end
        for i = 1, last do
            if from[i] then
                place = place + 1
                result[place] = from[i]
            end
        end
    end
    return result
end

-- Removes an attribute from `own` and returns it, or `otherwise` if it isn't set. For attributes that a function
-- handles itself and doesn't pass on to the box.
function take(own, key, otherwise)
    local value = own[key]
    own[key] = nil
    if value == nil then return otherwise end
    return value
end

-- An element with several states: the attributes that each state changes, by its name, and the initial state.
-- Row(with_states({ on = { fill = "deep" }, off = { fill = "none" } }, "off", { … }))
function with_states(states, first, own) return with(with(states, states[first]), own or {}) end

-- An element that is visible only in some of the states: Icon(shown_in("done", states, first, { … }))
function shown_in(where, states, first, own)
    local shown = {}
    for name in pairs(states) do shown[name] = { active = (" " .. where .. " "):find(" " .. name .. " ", 1, true) ~= nil } end
    return with_states(shown, first, own)
end

local box = Box
function Box(own)
    own.color = own.color or inks[own.fill]
    return box(own)
end

function Stack(own) return Box(with({ flow = "stack" }, own)) end
function Row(own) return Box(with({ flow = "row" }, own)) end
function Column(own) return Box(with({ flow = "column" }, own)) end
function Grid(own) return Box(with({ flow = "grid" }, own)) end
function Space(size) return box { w = size, h = size } end
function Divider() return box { w = "fill", h = 3, fill = "line" } end

-- Elements that span the screen are at most as wide as a phone and are centred on a tablet. Only the content of a list
-- is limited, so that the list can be scrolled from the margins as well.
local phone_width = 1080
local function in_middle(part)
    if part.w ~= "fill" or part.max_w then return end
    if part.kind == "Scroll" and part.flow ~= "row" then
        part.align = "center"
        for _, row in ipairs(part) do
            if type(row) == "table" and row.w == "fill" then row.max_w = phone_width - (part.px or 0) * 2 end
        end
    else
        part.max_w, part.anchor = phone_width, part.anchor or "top"
    end
end

-- Fits the children of a full-screen box to the screen. Pictures and backgrounds reach the edges. Everything else is
-- centred, keeps clear of the device's camera and system bars, and is scaled down if it is too high. A box that has
-- only pictures and backgrounds sets safeArea = false.
function fit_to_screen(own)
    if own.safeArea ~= nil then return own end
    own.abs, own.safeArea = true, true
    for i = type(own[1]) == "string" and 2 or 1, #own do
        local part = own[i]
        local is_ground = part.kind == "Pic" or part.kind == "Box" and #part == 0
        if is_ground and (part.w == "fill" or (part.w or 0) >= phone_width) then
            part.abs = true
        elseif part.h == "fill" then
            part.abs = true
            if part.flow == "stack" then fit_to_screen(part)
            elseif part.safeArea == nil then
                part.safeArea = true
                in_middle(part)
            end
        else
            if part.flow == "column" then part.shrinkInto = part.anchor and 150 or true end  -- space for a close button
            if part.safeArea == nil then in_middle(part) end
        end
    end
    return own
end

-- A full-screen window. dim = 0.4 and blur = 9 darken and blur the screen behind it.
function Window(own)
    local dim = take(own, "dim")
    if dim then own.fill = "veil " .. dim end
    return Box(fit_to_screen(with({ flow = "stack", w = "fill", h = "fill", color = "on_page" }, own)))
end

-- Places the large element `thing` in the space above `foot`, the bottom part of a window, and scales it down on a low
-- screen. `thing` needs an anchor.
function Showcase(thing, foot)
    thing.shrinkInto = true
    return Column { w = "fill", h = "fill", pt = 160, align = "center", Stack { w = "fill", grow = 1, thing }, foot }
end

paper_shadow, answer_shadow, sheet_shadow = "14 34 .42", "8 18 .30", "-8 40 .4"

-- A card with a shadow.
function Card(own)
    return Box(with({ flow = "column", w = 984, radius = 52, fill = "paper", edge = "edge", edge_h = 10,
        shadow = paper_shadow, p = 52, gap = 28 }, own))
end

-- A card at the bottom edge of the screen.
function Sheet(own)
    return Box(with({ flow = "column", w = "fill", max_w = phone_width, anchor = "bottom", abs = true, safeArea = "bottom",
        dy = 64, radius = 64, fill = "paper", shadow = sheet_shadow, px = 48, pt = 48, pb = 124, gap = 28 }, own))
end

-- A row of a list on paper, and a list with lines between its rows.
function ListRow(own)
    local icon, text = take(own, "icon"), take(own, "text")
    return Row(with({ w = "fill", h = 136, gap = 28, icon and Icon { src = icon, size = 60 },
        Text { style = "row", text = text, textKey = take(own, "textKey"), grow = 1 } }, own))
end
function List(own)
    local rows = { flow = "column", w = "fill", radius = 40, fill = "paper", edge = "edge", edge_h = 10, px = 40, py = 4 }
    for key, value in pairs(own) do if type(key) == "string" then rows[key] = value end end
    for i, row in ipairs(own) do
        if i > 1 then rows[#rows + 1] = Divider() end
        rows[#rows + 1] = row
    end
    return Box(rows)
end
