-- Fills the real layout of a window with sample content, as its class would do:
-- fill(Layout "books_menu_window", { title = "Line, Please", art = { src = "…" }, row = { { title = "…" }, … } })
-- An element gets a text, a table of attributes, or a list with the content of its children; a template gets a list
-- with the content of each copy. `state = "mine"` applies the attributes of that state.

local function find(node, name)
    for i = 1, 99 do
        local part = node[i]
        if type(part) == "table" then
            for k = 1, 99 do if part[k] == name then return part, node, i end end
            local found, parent, place = find(part, name)
            if found then return found, parent, place end
        end
    end
end

local function copy(value)
    if type(value) ~= "table" then return value end
    local result = {}
    for key, part in pairs(value) do result[key] = copy(part) end
    return result
end

-- Sets an attribute. Texts and pictures are set in the first text or picture of the node.
local function set(node, key, value)
    local kind = key == "text" and "Text" or key == "src" and "Pic" or node.kind
    if node.kind == kind then node[key] = value return true end
    for i = 1, 99 do if type(node[i]) == "table" and set(node[i], key, value) then return true end end
end

-- Applies the attributes of a state to a node and its descendants.
local function enter(node, state)
    for key, value in pairs(type(node[state]) == "table" and node[state] or {}) do node[key] = value end
    for i = 1, 99 do if type(node[i]) == "table" then enter(node[i], state) end end
end

local function fill(node, content)
    for name, value in pairs(content) do
        local element, parent, place = find(node, name)
        if name == "state" then
            enter(node, value)
        elseif not element then
            if not set(node, name, value) then error("no element " .. name) end
        elseif type(value) ~= "table" then
            set(element, "text", value)
        elseif element.template then
            for i, own in ipairs(value) do
                local made = copy(element)
                made.template = nil
                table.insert(parent, place + i, fill(made, own))
            end
        elseif value[1] then
            fill(element, value[1])
        else
            for key, own in pairs(value) do set(element, key, own) end
        end
    end
    return node
end

-- Replaces text keys by texts: speak(node, { TXT_MUSIC = "Music" })
local function speak(node, words)
    node.text = words[node.textKey] or node.text
    for i = 1, 99 do if type(node[i]) == "table" then speak(node[i], words) end end
    return node
end

-- Returns the content of an answer: answer("paid", "Take the key", "15"). Kinds: free, paid, rewarded.
local function answer(kind, text, price)
    local place = { active = true }
    for _, other in ipairs { "free", "paid", "rewarded", "tip" } do place[other] = { active = false } end
    place[kind] = { { text = text, price = price } }
    return { place }
end
return { find = find, fill = fill, speak = speak, answer = answer }
