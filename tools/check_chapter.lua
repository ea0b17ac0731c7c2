-- Checks chapter scripts:  lua5.4 tools/check_chapter.lua [-v] [-d] content/books/*/*.lua
-- Prints only problems; -v adds a line of statistics for each chapter. -d is for drafts: they may have any length, and
-- their blocks may lead nowhere. The tool needs a list of all commands, heroes, backgrounds and sounds from the game:
--     ./play --words > build/words.lua
--
-- For a script in content/books, the tool also reads the related files that exist: earlier chapters, to know what the
-- player may have done; the book's items, for their prices; the main script of a variant such as
-- <book>_chapter_<index>_b.lua; and the other point of view (<book>_chapter_<index>_second.lua), because the story may
-- remember things from there.
-- A second point of view must lead from every block to the same blocks as the main script. A translation (_es) must be
-- identical to the original except for its texts.

local function set(names)
  local result = {}
  for name in names:gmatch("%S+") do result[name] = true end
  return result
end

---------------------------------------------------------------- known names

local root = arg[0]:match("^(.*)tools/[^/]*$") or "./"
local words_file = loadfile(os.getenv("WORDS") or root .. "build/words.lua")
local WORDS = words_file and words_file()
if not WORDS then  -- the file is empty if the game couldn't be built
  print("Run this first, so that the checker knows all names:  ./play --words > build/words.lua")
  os.exit(2)
end
local COMMANDS = WORDS.commands
local function words(kind) return set(WORDS[kind]) end
local HEROES, FACES, PLACES, SOUNDS = words "heroes", words "faces", words "places", words "sounds"
local CLOTHES, HAIRS, EXTRAS = words "clothes", words "hairs", words "extras"
CLOTHES.current, HAIRS.current = true, true  -- in selections: what the hero wears

local STAGE = set "Left Middle Right"
local LINE_EFFECTS = set "zoom shake sit eyeshine"
local SCREEN_EFFECTS = set "blinking shaking moving flash"
local LASTING_EFFECTS = set "blur lightoff shyness matebonding dream hearts dominantaura"

local MAX_LINE, LONG_LINE = 140, 90
local BLOCKS, CHOICES, PAID_CHOICES, PRICE = { 35, 95 }, { 3, 9 }, { 1, 2 }, { 10, 25 }
local PAID_SELECTION_DISTANCE = 6
local draft = false

---------------------------------------------------------------- keys of table entries

local ANSWER_KEYS = set [[id type text priceDiamond nextBlock rem consequence motivationID animationTip
  isRnd force tags]]
local LOOK_KEYS = set "name desc price nextBlock rem tags"
local ENTRY_KEYS = {
  ShowDialog = ANSWER_KEYS, ShowDialogTime = ANSWER_KEYS,
  ShowItemSelection = set "id nextBlock rem tags",
  ShowItemSelectionWithDesc = set "name id desc priceDiamond nextBlock rem tags",
  HeroHairSelection = LOOK_KEYS, HeroClothBranch = LOOK_KEYS,
  HeroLayerSelection = set "name desc price nextBlock rem tags layer",
  ShowReferencePath = set "id nextBlock noCons consequence", ShowLoverPath = set "hero nextBlock",
}
local ANSWER_TYPES = set "Free Premium RewardVideo Sub"
local SELECTIONS = set [[ShowItemSelection ShowItemSelectionWithDesc ShowHeroSelection HeroClothSelection
  HeroHairSelection HeroLayerSelection HeroClothBranch]]
local PATHS = set "ShowReferencePath ShowLoverPath"
local PHOTOS = set "SendPhoto SendHeroPhoto SendItemPhoto"
local LINES = set "ShowDialog ShowDialogTime ShowMiddleDialog ShowImportantDialog StartChatDialog"

---------------------------------------------------------------- files

local function read_file(path)
  local file = io.open(path, "rb")
  if not file then return nil end
  local text = file:read("a")
  file:close()
  return text
end

-- Returns the prices of items by ID. It reads every object with an "ID", at any depth. Without a "Price" it is free.
local function read_items(path)
  local text = read_file(path)
  if not text then return nil end
  local items = {}
  for object in text:gmatch("%b{}") do
    local function collect(part)
      local own = part:sub(2, -2):gsub("%b{}", function(inner) collect(inner) return "" end)
      local id, price = own:match('"[iI][dD]"%s*:%s*"([^"]+)"'), own:match('"[pP]rice"%s*:%s*(%d+)')
      if id then items[id] = tonumber(price or 0) end
    end
    collect(object)
  end
  return next(items) and items
end

-- Removes the comment and the contents of strings from a line.
local function strip(line)
  local result, i = {}, 1
  while i <= #line do
    local c = line:sub(i, i)
    if c == '"' or c == "'" then
      i = i + 1
      while i <= #line and line:sub(i, i) ~= c do i = i + (line:sub(i, i) == "\\" and 2 or 1) end
      result[#result + 1] = c .. c
    elseif line:sub(i, i + 1) == "--" then
      break
    else
      result[#result + 1] = c
    end
    i = i + 1
  end
  return table.concat(result)
end

---------------------------------------------------------------- loading: blocks and their calls

-- A chapter is { names = in order, positions = name → index in names, blocks = name → { line, calls, jumps } }. A call
-- is { name, line, awaited, arguments }. Jumps and arguments refer to blocks by name.
local function load_chapter(path, report)
  local text = read_file(path)
  if not text then return nil, "cannot be read" end
  local chapter = { names = {}, positions = {}, blocks = {}, source = {} }
  for line in (text .. "\n"):gmatch("(.-)\r?\n") do chapter.source[#chapter.source + 1] = line end

  local functions, references, names_of, running = {}, {}, {}, nil
  local function here()
    for level = 3, 8 do
      local info = debug.getinfo(level, "Sl")
      if info and info.source == "@" .. path then return info.currentline end
    end
    return 0
  end
  local function reference(name)
    if not references[name] then
      references[name] = function() running.jumps[#running.jumps + 1] = name end
      names_of[references[name]] = name
    end
    return references[name]
  end
  local function plain(value)
    if type(value) == "function" then return { block = names_of[value] or "?" } end
    if type(value) ~= "table" then return value end
    local copy = {}
    for k, v in pairs(value) do copy[k] = plain(v) end
    return copy
  end

  local dialogs = setmetatable({}, { __index = function(_, name)
    return function(...)
      local call = { name = name, line = here(), arguments = table.pack(...) }
      for i = 1, call.arguments.n do call.arguments[i] = plain(call.arguments[i]) end
      if #running.jumps > 0 then report(call.line, "a command follows the jump to the next block") end
      running.calls[#running.calls + 1] = call
      if not COMMANDS[name] then report(call.line, "there is no command " .. name) end
      return call
    end
  end })
  local environment = { dialogs = dialogs, string = string, table = table, math = math, ipairs = ipairs,
    pairs = pairs, select = select, tonumber = tonumber, tostring = tostring, type = type,
    await = function(call) if type(call) == "table" then call.awaited = true end end }
  local scope = setmetatable({}, {
    __index = function(_, name)
      if environment[name] ~= nil then return environment[name] end
      if functions[name] then return reference(name) end
      report(here(), "missing block or unknown name: " .. tostring(name))
    end,
    __newindex = function(_, name, value)
      if running then report(here(), "a block must not set the global " .. tostring(name)) return end
      if functions[name] then report(here(), name .. " is defined twice") end
      if type(value) ~= "function" then report(here(), "only functions may be defined: " .. tostring(name)) return end
      functions[name] = value
      chapter.names[#chapter.names + 1] = name
      chapter.positions[name] = #chapter.names
    end })

  local chunk, problem = load(text, "@" .. path, "t", scope)
  if not chunk then return nil, problem end
  local function run(f)
    debug.sethook(function() error("endless loop", 0) end, "", 10000000)
    local ok, message = pcall(f)
    debug.sethook()
    return ok, message
  end
  local ok, message = run(chunk)
  if not ok then return nil, message end
  for _, name in ipairs(chapter.names) do
    running = { line = debug.getinfo(functions[name], "S").linedefined, calls = {}, jumps = {} }
    chapter.blocks[name] = running
    ok, message = run(functions[name])
    if not ok then report(running.line, name .. " fails: " .. tostring(message)) end
  end
  return chapter
end

---------------------------------------------------------------- exits of a block

-- Returns the blocks that a call may lead to, as a list of { block, rem, price, entry }.
local function exits_of(call)
  local exits = {}
  if call.name == "SendAnalytics" then return exits end  -- its entries are parameters
  for i = 1, call.arguments.n do
    local argument = call.arguments[i]
    if type(argument) == "table" then
      if argument.block then exits[#exits + 1] = { block = argument.block } end
      for _, entry in ipairs(argument) do
        if type(entry) == "table" then
          exits[#exits + 1] = { block = type(entry.nextBlock) == "table" and entry.nextBlock.block,
            rem = entry.rem, entry = entry, price = tonumber(entry.priceDiamond or entry.price) or 0 }
        end
      end
    end
  end
  return exits
end

local function leading_call(block)
  local call = block.calls[#block.calls]
  if call and #exits_of(call) > 0 then return call end
end

---------------------------------------------------------------- layout rules

local function check_layout(chapter, report)
  local expected, number = "start", 0
  for _, name in ipairs(chapter.names) do
    if name == expected then
      number = number + 1
      expected = "showDialog" .. number
    elseif number ~= 1 or name:match("^showDialog") then    -- after start, blocks may choose the point of view
      report(chapter.blocks[name].line, "the next block must be " .. expected .. ", not " .. name)
      break
    end
  end
  local inside = false
  for number, line in ipairs(chapter.source) do
    local code = strip(line)
    if code:match("^function ") then
      if inside then report(number, "a function begins inside another function") end
      inside = true
    elseif code:match("^end%s*$") then
      inside = false
    elseif code:match("^%S") or (not inside and code:match("%S")) then
      report(number, "only comments are allowed outside functions, and lines inside functions must be indented")
    end
    local _, commands = code:gsub("dialogs%.", "")
    if commands > 1 then report(number, "more than one command on a line") end
    if code:match("dialogs%.%a*Hero") and line:find('""', 1, true) then report(number, "empty text in a hero command") end
  end
end

---------------------------------------------------------------- rules for texts and arguments

local function check_text(text, line, report)
  local open = {}
  local shown = text:gsub("<(/?)#(%x+)>", function(closing, color)
    if closing == "" then open[#open + 1] = color
    elseif table.remove(open) ~= color then report(line, "a color ends that didn't begin: " .. text) end
    return ""
  end)
  if #open > 0 then report(line, "a color never ends: " .. text) end
  local length = utf8.len(shown)
  if not length then report(line, "the text isn't UTF-8") return 0 end
  if length > MAX_LINE then report(line, length .. " characters instead of at most " .. MAX_LINE .. ": " .. text) end
  if length == 0 then report(line, "empty text") end
  if shown:find("^%s") or shown:find("%s$") or shown:find("  ", 1, true) then report(line, "unnecessary spaces: " .. text) end
  if shown:gsub("{0}", ""):find("[{}<>%[%]]") then report(line, "unknown marker: " .. text) end
  return length
end

local function fits(value, kind)
  if kind == "s" then return type(value) == "string"
  elseif kind == "n" then return math.type(value) == "integer"
  elseif kind == "b" then return type(value) == "boolean"
  elseif kind == "f" then return type(value) == "table" and value.block ~= nil
  elseif kind == "x" then return true end
  return type(value) == "table" and not value.block
end

local function check_arguments(call, report)
  local command = COMMANDS[call.name]
  if not command then return false end
  local position = 0
  for kind, optional in command.arguments:gmatch("(%a)(%??)") do
    position = position + 1
    local value = call.arguments[position]
    if value == nil then
      if position <= call.arguments.n and optional == "" then
        report(call.line, call.name .. ": argument " .. position .. " is nil")
        return false
      end
    elseif not fits(value, kind) then
      report(call.line, call.name .. ": argument " .. position .. " has the wrong type")
      return false
    end
  end
  if call.arguments.n > position then report(call.line, call.name .. ": too many arguments") end
  if command.waits and not call.awaited then report(call.line, call.name .. " must be inside await") end
  if not command.waits and call.awaited then report(call.line, call.name .. " must not be inside await") end
  return true
end

local function check_entries(call, items, report)
  local keys, exits = ENTRY_KEYS[call.name], exits_of(call)
  local free = 0
  for i, exit in ipairs(exits) do
    local entry = exit.entry
    if entry then
      for key in pairs(entry) do
        if keys and not keys[key] then report(call.line, "unknown key " .. tostring(key) .. " in entry " .. i) end
      end
      if not exit.block then report(call.line, "entry " .. i .. " has no nextBlock") end
      if entry.consequence then check_text(entry.consequence, call.line, report) end
      if keys == ANSWER_KEYS then
        if entry.id ~= i then report(call.line, "answer " .. i .. " has the wrong id " .. tostring(entry.id)) end
        if not ANSWER_TYPES[entry.type] then report(call.line, "there is no answer type " .. tostring(entry.type)) end
        if type(entry.text) == "string" then check_text(entry.text, call.line, report)
        else report(call.line, "answer " .. i .. " has no text") end
        if entry.type == "Premium" and exit.price == 0 then report(call.line, "answer " .. i .. " needs priceDiamond") end
        if entry.type == "Free" and exit.price > 0 then report(call.line, "free answer " .. i .. " has a price") end
        if entry.motivationID and not (entry.motivationID >= 1 and entry.motivationID <= 4) then
          report(call.line, "motivationID must be a number from 1 to 4")
        end
        exit.paid = entry.type == "Premium" or entry.type == "Sub"
        if entry.type == "Free" then free = free + 1 end
      elseif SELECTIONS[call.name] then
        local id = call.name == "ShowItemSelection" and entry.id or entry.name
        if call.name:match("^ShowItem") then
          if items and not items[id] then report(call.line, "there is no item " .. tostring(id)) end
          if call.name == "ShowItemSelection" then exit.price = items and items[id] or 0 end
        elseif call.name == "HeroClothBranch" and not CLOTHES[id] then
          report(call.line, "there are no clothes " .. tostring(id))
        elseif call.name == "HeroHairSelection" and not HAIRS[id] then
          report(call.line, "there is no hair " .. tostring(id))
        elseif call.name == "HeroLayerSelection" and not EXTRAS[id] then
          report(call.line, "there is no accessory " .. tostring(id))
        end
        exit.paid = exit.price > 0
        if not exit.paid then free = free + 1 end
      elseif call.name == "ShowLoverPath" and not HEROES[entry.hero] then
        report(call.line, "there is no hero " .. tostring(entry.hero))
      end
      if exit.paid and exit.price > 0 and (exit.price < PRICE[1] or exit.price > PRICE[2]) then
        report(call.line, "the price " .. exit.price .. " isn't between " .. PRICE[1] .. " and " .. PRICE[2])
      end
    end
  end
  if (keys == ANSWER_KEYS or SELECTIONS[call.name]) and exits[1] and exits[1].entry then
    if free == 0 then report(call.line, "this choice has no free answer") end
    if keys == ANSWER_KEYS and #exits > 4 then report(call.line, "more than four answers") end
  end
  if call.name == "ShowDialogTime" then
    local defaults = 0
    for _, exit in ipairs(exits) do
      if exit.entry.isRnd then
        defaults = defaults + 1
        if exit.entry.type ~= "Free" then report(call.line, "the answer with isRnd=true must be free") end
      end
    end
    if defaults ~= 1 then report(call.line, "exactly one answer of a timed choice must have isRnd=true") end
    if (call.arguments[5] or 0) < 1 then report(call.line, "a timed choice needs a limit in seconds") end
  end
  return exits
end

-- Checks the names in a call. Returns the length of the text that it shows, if there is one.
local function check_names(call, sides, items, report)
  local name, a = call.name, call.arguments
  local function known(list, value, what)
    if not list[value] then report(call.line, "there is no " .. what .. " " .. tostring(value)) end
  end
  if name == "ShowDialog" or name == "ShowDialogTime" then
    known(HEROES, a[2], "speaker")
    if a[1]:find("[phone]", 1, true) then
      if a[4] ~= "None" then report(call.line, "a line on the phone must have the position None") end
      if a[3] ~= "" then known(FACES, a[3], "expression") end
    else
      known(FACES, a[3], "expression")
      known(STAGE, a[4], "stage position")
      if sides[a[2]] and sides[a[2]] ~= a[4] then
        report(call.line, a[2] .. " must stay at the position " .. sides[a[2]] .. ", not " .. a[4])
      end
      sides[a[2]] = sides[a[2]] or a[4]
    end
    if type(a[5]) == "string" then known(LINE_EFFECTS, a[5], "line effect") end
    local text = a[1]:gsub("%[phone%]", ""):gsub("%[thought%]", ""):gsub("%[alt%]", "")
    return check_text(text, call.line, report)
  elseif name == "ShowMiddleDialog" then
    return check_text(a[1], call.line, report)
  elseif name == "ShowBackground" then known(PLACES, a[1], "background")
  elseif name == "ShowLuxuryOrPoor" then known(PLACES, a[1], "background") known(PLACES, a[2], "background")
  elseif name == "StartMusic" then known(SOUNDS, a[1], "music")
  elseif name == "StartAmbient" then known(SOUNDS, a[1], "ambience")
  elseif name == "PlayMusicOnce" then known(SOUNDS, a[1], "sound effect")
  elseif name == "ShowEffect" then known(SCREEN_EFFECTS, a[1], "screen effect")
  elseif name == "AddEffect" or name == "DeleteEffect" then known(LASTING_EFFECTS, a[1], "lasting effect")
  elseif name == "ShowHero" then known(HEROES, a[1], "hero") known(FACES, a[2], "expression")
  elseif name == "GiveLovePoints" or name == "ChangePov" or name == "SendPhoto" then known(HEROES, a[1], "hero")
  elseif name == "StartChatDialog" then known(HEROES, a[1], "hero") known(HEROES, a[2], "hero")
  elseif name == "SendHeroPhoto" then
    known(HEROES, a[1], "hero") known(PLACES, a[2], "background") known(FACES, a[3], "expression")
  elseif name == "SendItemPhoto" then
    known(HEROES, a[1], "hero") known(PLACES, a[2], "background")
    if items then known(items, a[3], "item") end
  elseif name == "ChangeChatBackground" then known({ default = true, second = true }, a[1], "chat background")
  elseif name == "HeroClothChange" then known(HEROES, a[1], "hero") known(CLOTHES, a[2], "clothes")
  elseif name == "HeroHairChange" then known(HEROES, a[1], "hero") known(HAIRS, a[2], "hair")
  elseif name == "HeroClothSelection" then
    for _, id in ipairs(a[2] or {}) do known(CLOTHES, id, "clothes") end
  elseif name == "HeroLayerChange" or name == "HeroAddLayer" then
    known(EXTRAS, a[3], "accessory")
  elseif name == "GiveReward" and not tonumber(a[2]) then report(call.line, "GiveReward takes the number as text")
  elseif name == "EndDialog" and not (a[1] >= 0 and a[1] <= 2) then
    report(call.line, "EndDialog: the first argument must be 0, 1 or 2")
  elseif name == "StartGame" then report(call.line, "scripts must not use StartGame")
  end
end

---------------------------------------------------------------- blocks

local function check_blocks(chapter, index, items, report)
  local sides, spoken, added, deleted = {}, {}, {}, {}
  local choices, paid_choices, lines, long_lines, last_paid = 0, 0, 0, 0, nil
  for position, name in ipairs(chapter.names) do
    local block, shows = chapter.blocks[name], 0
    local first = block.calls[1]
    if not first or first.name ~= "SaveProgress" or first.arguments[1] ~= name then
      report(block.line, name .. ' does not begin with SaveProgress("' .. name .. '")')
    end
    local opening = {}
    for i, call in ipairs(block.calls) do
      if check_arguments(call, report) then
        local length = check_names(call, sides, items, report)
        block.length = length or block.length
        if length then
          lines = lines + 1
          if length > LONG_LINE then long_lines = long_lines + 1 end
        end
        local exits = check_entries(call, items, report)
        if LINES[call.name] or PHOTOS[call.name] or SELECTIONS[call.name] then shows = shows + 1 end
        if (#exits > 0 or call.name == "EndDialog") and (i < #block.calls or #block.jumps > 0) then
          report(call.line, call.name .. " must be the last command of its block")
        end
        if #exits > 0 and not PATHS[call.name] then
          choices = choices + 1
          local paid = false
          for _, exit in ipairs(exits) do paid = paid or exit.paid end
          if paid then
            paid_choices = paid_choices + 1
            if SELECTIONS[call.name] then
              if last_paid and position - last_paid < PAID_SELECTION_DISTANCE then
                report(call.line, "paid selections must be at least " .. PAID_SELECTION_DISTANCE .. " blocks apart")
              end
              last_paid = position
            end
          end
          block.chooses = true
        end
        if call.name == "StartChatDialog" and #block.calls > 2 then
          report(call.line, "StartChatDialog needs a block of its own")
        end
        if call.name == "ShowInterstialAd" and index == 0 then report(call.line, "the first chapter must not show an ad") end
        if call.name == "HeroBasicSelection" and spoken[call.arguments[1]] then
          report(call.line, "HeroBasicSelection must come before " .. call.arguments[1] .. " speaks")
        end
        if call.name == "ShowDialog" then spoken[call.arguments[2]] = true end
        if call.name == "AddEffect" then added[call.arguments[1]] = call.line end
        if call.name == "DeleteEffect" then deleted[call.arguments[1]] = true end
        opening[call.name] = true
      end
    end
    if position == 1 then
      if shows > 0 then report(block.line, "start must not show a line") end
      for command in pairs(set "StartMusic StartAmbient ShowBackground") do
        if not opening[command] then report(block.line, "start has no " .. command) end
      end
    elseif shows ~= 1 and not (shows == 0 and opening.ChangePov) then
      report(block.line, name .. " shows " .. shows .. " lines or selections instead of one")
    end
    if #block.jumps > 1 then report(block.line, name .. " jumps to more than one block") end
    if #block.jumps == 0 and not leading_call(block) and not opening.EndDialog and not draft then
      report(block.line, name .. " leads nowhere")
    end
  end
  for effect, line in pairs(added) do
    if not deleted[effect] then report(line, "the effect " .. effect .. " is never removed with DeleteEffect") end
  end
  local function within(value, range, what)
    if not draft and (value < range[1] or value > range[2]) then
      report(1, value .. " " .. what .. " instead of " .. range[1] .. " to " .. range[2])
    end
  end
  within(#chapter.names, BLOCKS, "blocks")
  within(choices, CHOICES, "choices")
  within(paid_choices, PAID_CHOICES, "paid choices")
  if long_lines * 4 > lines then
    report(1, long_lines .. " of " .. lines .. " lines are longer than " .. LONG_LINE .. " characters")
  end
  return { choices = choices, paid = paid_choices, lines = lines, long = long_lines }
end

---------------------------------------------------------------- following every path

-- Returns what the chapter's ShowReferencePath and ShowLoverPath depend on: remembered things and heroes.
local function dependencies_of(chapter)
  local asked = { rems = {}, heroes = {} }
  for _, block in pairs(chapter.blocks) do
    for _, call in ipairs(block.calls) do
      for _, exit in ipairs(PATHS[call.name] and exits_of(call) or {}) do
        if call.name == "ShowReferencePath" then asked.rems[exit.entry.id or "?"] = call.line
        else asked.heroes[exit.entry.hero or "?"] = call.line end
      end
    end
  end
  return asked
end

local function sorted(list)
  local keys = {}
  for key in pairs(list) do keys[#keys + 1] = key end
  table.sort(keys)
  return keys
end

-- A state is what the player has done so far, limited to what the chapter depends on: { rems, points }.
local function key_of(state)
  local parts = sorted(state.rems)
  for _, hero in ipairs(sorted(state.points)) do parts[#parts + 1] = hero .. "=" .. state.points[hero] end
  return table.concat(parts, " ")
end

local function with(state, rem, hero, points)
  local copy = { rems = {}, points = {} }
  for k in pairs(state.rems) do copy.rems[k] = true end
  for k, v in pairs(state.points) do copy.points[k] = v end
  if rem then copy.rems[rem] = true end
  if hero then copy.points[hero] = copy.points[hero] + points end
  return copy
end

-- Follows every path from every given state. Returns the states at the end, the blocks that can be reached, and what
-- the story can remember.
local function walk(chapter, states, asked, report)
  local seen, reached, ends, given = {}, {}, {}, {}
  local queue = {}
  local function visit(name, state, chat, from)
    if not chapter.blocks[name] then return end
    if from and chapter.positions[name] <= chapter.positions[from] then
      report(chapter.blocks[from].line, from .. " leads back to " .. name)
      return
    end
    local key = name .. "|" .. (chat or "") .. "|" .. key_of(state)
    if not seen[key] then
      seen[key] = true
      queue[#queue + 1] = { name = name, state = state, chat = chat }
    end
  end
  for _, state in pairs(states) do visit("start", state) end
  while #queue > 0 do
    local node = table.remove(queue)
    local block, state, chat = chapter.blocks[node.name], node.state, node.chat
    reached[node.name] = true
    for _, call in ipairs(block.calls) do
      local a = call.arguments
      if call.name == "GiveLovePoints" and asked.heroes[a[1]] then state = with(state, nil, a[1], a[2])
      elseif call.name == "StartChatDialog" then chat = a[1] .. " " .. a[2]
      elseif call.name == "ShowDialog" or call.name == "ShowDialogTime" or PHOTOS[call.name] then
        if PHOTOS[call.name] or tostring(a[1]):find("[phone]", 1, true) then
          local speaker = PHOTOS[call.name] and a[1] or a[2]
          if not chat then report(call.line, "a line on the phone without StartChatDialog before it")
          elseif not set(chat)[speaker] then report(call.line, speaker .. " is not in this chat") end
        else
          chat = nil
        end
      elseif call.name == "ChangeChatBackground" and not chat then
        report(call.line, "ChangeChatBackground without StartChatDialog before it")
      elseif LINES[call.name] or SELECTIONS[call.name] then chat = nil
      elseif call.name == "EndDialog" then ends[key_of(state)] = state
      end
    end
    for _, name in ipairs(block.jumps) do visit(name, state, chat, node.name) end
    local call = leading_call(block)
    local exits = call and exits_of(call) or {}
    if call and call.name == "ShowReferencePath" then
      local taken = exits[1]
      for _, exit in ipairs(exits) do
        if state.rems[exit.entry.id] then taken = exit break end
      end
      exits = { taken }
    elseif call and call.name == "ShowLoverPath" then
      local most, leaders = -math.huge, {}
      for _, exit in ipairs(exits) do
        local points = state.points[exit.entry.hero] or 0
        if points > most then most, leaders = points, {} end
        if points == most then leaders[#leaders + 1] = exit end
      end
      exits = leaders
    end
    for _, exit in ipairs(exits) do
      if exit.rem then given[exit.rem] = true end
      visit(exit.block or "?", exit.rem and asked.rems[exit.rem] and with(state, exit.rem) or state, chat, node.name)
    end
  end
  return ends, reached, given
end

-- Returns the shortest and the longest path from start to end, in blocks (least, most) and in seconds (short, long).
local function lengths(chapter)
  local result = {}
  for i = #chapter.names, 1, -1 do
    local block = chapter.blocks[chapter.names[i]]
    local seconds = 2.5 + (block.length or 20) / 14 + (block.chooses and 5 or 0)
    local own = { least = math.huge, most = 0, short = math.huge, long = 0 }
    local call, following = leading_call(block), {}
    for _, name in ipairs(block.jumps) do following[#following + 1] = name end
    for _, exit in ipairs(call and exits_of(call) or {}) do following[#following + 1] = exit.block end
    for _, name in ipairs(following) do
      local next_block = result[name]
      if next_block then
        own.least, own.most = math.min(own.least, next_block.least), math.max(own.most, next_block.most)
        own.short, own.long = math.min(own.short, next_block.short), math.max(own.long, next_block.long)
      end
    end
    if #following == 0 then own.least, own.short = 0, 0 end
    result[chapter.names[i]] = { least = own.least + 1, most = own.most + 1,
      short = own.short + seconds, long = own.long + seconds }
  end
  return result.start
end

---------------------------------------------------------------- related scripts

-- Returns everything that the story can remember from a chapter's answers.
local function rems_of(chapter)
  local rems = {}
  for _, block in pairs(chapter and chapter.blocks or {}) do
    for _, call in ipairs(block.calls) do
      for _, exit in ipairs(exits_of(call)) do if exit.rem then rems[exit.rem] = true end end
    end
  end
  return rems
end

local function exit_names(block)
  local names = {}
  for _, name in ipairs(block.jumps) do names[#names + 1] = name end
  for _, call in ipairs(block.calls) do
    for _, exit in ipairs(exits_of(call)) do names[#names + 1] = exit.block or "?" end
  end
  return table.concat(names, " ")
end

local function asks_to_pay(block)
  for _, call in ipairs(block.calls) do
    for _, exit in ipairs(exits_of(call)) do
      if exit.entry and (exit.entry.type == "Premium" or exit.entry.type == "Sub") then return true end
    end
  end
end

-- The game finds a bought answer by the number of paid choices before it, so that number must be the same on all paths.
local function check_paid_paths(chapter, report)
  local counts, queue = {}, { { chapter.names[1], 0 } }
  while #queue > 0 do
    local name, paid = table.unpack(table.remove(queue))
    local block = chapter.blocks[name]
    counts[name] = counts[name] or {}
    if block and not counts[name][paid] and paid < 20 then
      local asks = asks_to_pay(block)
      if asks and next(counts[name]) then
        report(block.line, name .. ": some paths lead here through more paid choices than others, so players can pay twice")
      end
      counts[name][paid] = true
      for following in exit_names(block):gmatch("%S+") do queue[#queue + 1] = { following, paid + (asks and 1 or 0) } end
    end
  end
end

-- Returns a block's calls as a string, without the texts that a translation changes.
local TEXT_KEYS = set "text consequence animationTip desc"
local function shape(block)
  local function write(value, key)
    if TEXT_KEYS[key] then return "~" end
    if type(value) ~= "table" then return tostring(value) end
    local parts = {}
    for k, part in pairs(value) do
      local shown = k == "id" and value.desc    -- an item's name in ShowItemSelectionWithDesc
      parts[#parts + 1] = tostring(k) .. "=" .. (shown and "~" or write(part, k))
    end
    table.sort(parts)
    return "{" .. table.concat(parts, ",") .. "}"
  end
  local parts = {}
  for _, call in ipairs(block.calls) do
    local line = call.name:match("^Show.*Dialog") and call.name ~= "ShowImportantDialog"
    for i = 1, call.arguments.n do
      local value = call.arguments[i]
      if line and i == 1 then value = (value:match("^%[%a+%]") or "") .. "~" end
      parts[#parts + 1] = call.name .. i .. "=" .. write(value)
    end
  end
  return table.concat(parts, ";")
end

local function compare(chapter, main, is_translation, report)
  for _, name in ipairs(main.names) do
    local own, other = chapter.blocks[name], main.blocks[name]
    if own and exit_names(own) ~= exit_names(other) then
      report(own.line, name .. " leads to " .. exit_names(own) .. ", but in the main script to " .. exit_names(other))
    elseif own and is_translation and shape(own) ~= shape(other) then
      report(own.line, name .. " differs from the main script in more than its texts")
    end
  end
end

---------------------------------------------------------------- the chapter's record

-- Reads the record next to the script: the names of its heroes, and whether it has backgrounds and items. Returns nil
-- if there is no record.
local function read_record(path)
  local text = read_file((path:match("^.*/") or "") .. "bundle.json")
  if not text or not text:find('"BookChapter"', 1, true) then return nil end
  local function has(member) return text:find('"' .. member .. '"', 1, true) ~= nil end
  local record = { heroes = {}, has_places = has "BackgroundBundle", has_items = has "ChapterItemsBundle" }
  for ids in text:gmatch('"Ids"%s*:%s*%[(.-)%]') do
    for id in ids:gmatch('"([^"]+)"') do record.heroes[id] = true end
  end
  return record
end

local SPEAKERS = { ShowDialog = 2, ShowDialogTime = 2, ShowHero = 1 }    -- index of the argument

-- Heroes, backgrounds and items that the record doesn't name are missing in the game.
local function check_record(chapter, record, report)
  for _, name in ipairs(chapter.names) do
    for _, call in ipairs(chapter.blocks[name].calls) do
      local hero = SPEAKERS[call.name] and call.arguments[SPEAKERS[call.name]]
      if HEROES[hero] and not record.heroes[hero] then report(call.line, "bundle.json has no hero " .. hero) end
      if (call.name:match("^ShowItem") or call.name == "SendItemPhoto") and not record.has_items then
        report(call.line, "bundle.json has no ChapterItemsBundle")
      end
      if call.name == "ShowBackground" and not record.has_places then
        report(call.line, "bundle.json has no BackgroundBundle")
      end
    end
  end
end

---------------------------------------------------------------- one file

local function check(path, verbose)
  local findings, known = {}, {}
  local function report(line, message)
    local text = ("%s:%d: %s"):format(path, line, message)
    if not known[text] then
      known[text] = true
      findings[#findings + 1] = { line = line, text = text }
    end
  end
  local function silent() end

  local chapter, problem = load_chapter(path, report)
  if not chapter then
    print(path .. ": " .. tostring(problem))
    return false
  end
  local books, book, index, variant = path:match("^(.-)[^/]*/([^/]*)_chapter_(%d+)([^/]*)%.lua$")
  local function script(chapter_index, suffix)
    local name = ("%s_chapter_%d"):format(book, chapter_index)
    return books .. name .. "/" .. name .. suffix .. ".lua"
  end
  index = tonumber(index)
  local items = book and read_items(books .. book .. "_items/bundle.json")

  check_layout(chapter, report)
  local figures = check_blocks(chapter, index, items, report)
  check_paid_paths(chapter, report)
  local record = read_record(path)
  if record then check_record(chapter, record, report) end

  local asked = dependencies_of(chapter)
  local start = { rems = {}, points = {} }
  for hero in pairs(asked.heroes) do start.points[hero] = 0 end
  local states, remembered, complete = { start }, {}, index ~= nil
  for earlier = 0, (index or 0) - 1 do
    local after, found = {}, false
    for _, suffix in ipairs { "", "_a", "_b", "_c", "_d", "_second" } do
      local before = load_chapter(script(earlier, suffix), silent)
      if before then
        local ends, _, given = walk(before, states, asked, silent)
        for key, state in pairs(ends) do after[key] = state end
        for rem in pairs(given) do remembered[rem] = true end
        found = true
      end
    end
    if found then states = after else complete = false end
  end
  if not complete then
    -- If earlier chapters are missing, each thing may be remembered or not, and any hero may have the most points.
    for rem in pairs(asked.rems) do
      remembered[rem] = true
      local more = {}
      for _, state in pairs(states) do more[#more + 1] = state more[#more + 1] = with(state, rem) end
      states = more
    end
    local more = {}
    for _, state in pairs(states) do
      more[#more + 1] = state
      for hero in pairs(asked.heroes) do more[#more + 1] = with(state, nil, hero, 100) end
    end
    states = more
  end

  -- Things that the story can remember only from the other point of view may be remembered or not.
  if book then
    local other = {}
    for chapter_index = 0, index do
      for _, suffix in ipairs { "", "_second" } do
        for rem in pairs(rems_of(load_chapter(script(chapter_index, suffix), silent))) do
          other[rem] = true
        end
      end
    end
    local own = rems_of(chapter)
    for rem in pairs(asked.rems) do
      if other[rem] and not own[rem] and not remembered[rem] then
        remembered[rem] = true
        local more = {}
        for _, state in pairs(states) do more[#more + 1] = state more[#more + 1] = with(state, rem) end
        states = more
      end
    end
  end

  local _, reached, given = walk(chapter, states, asked, report)
  local first
  for i, name in ipairs(chapter.names) do
    if not reached[name] then
      first = first or name
      if reached[chapter.names[i + 1]] or i == #chapter.names then
        report(chapter.blocks[first].line, first .. (first ~= name and " to " .. name .. " are" or " is") .. " never reached")
        first = nil
      end
    end
  end
  for rem, line in pairs(asked.rems) do
    if not given[rem] and not remembered[rem] then report(line, "no answer makes the story remember " .. rem) end
  end

  local original = variant == "_second" and "" or variant and variant:match("^(.*)_es$")
  if original then
    local main = load_chapter(script(index, original), silent)
    if main then
      if #main.names ~= #chapter.names then
        report(1, #chapter.names .. " blocks instead of " .. #main.names .. " as in the main script")
      else
        compare(chapter, main, variant ~= "_second", report)
      end
    end
  end

  table.sort(findings, function(a, b)
    if a.line ~= b.line then return a.line < b.line end
    return a.text < b.text
  end)
  for _, finding in ipairs(findings) do print(finding.text) end
  if verbose then
    local length = lengths(chapter)
    print(("%s: %d blocks, %d to %d on a path (%.0f to %.0f minutes), %d choices, %d paid, %d of %d lines over %d characters")
      :format(path, #chapter.names, length.least, length.most, length.short / 60, length.long / 60, figures.choices,
        figures.paid, figures.long, figures.lines, LONG_LINE))
  end
  return #findings == 0
end

local good, verbose, files = true, false, {}
for _, argument in ipairs(arg) do
  if argument == "-v" then verbose = true elseif argument == "-d" then draft = true else files[#files + 1] = argument end
end
if #files == 0 then
  print("usage: lua5.4 tools/check_chapter.lua [-v] [-d] content/books/*/*.lua")
  os.exit(2)
end
for _, path in ipairs(files) do good = check(path, verbose) and good end
os.exit(good and 0 or 1)
