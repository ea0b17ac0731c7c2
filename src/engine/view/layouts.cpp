#include "engine/view/layouts.h"

#include <lua5.4/lua.hpp>

#include "engine/storage/files.h"
#include "engine/view/attributes.h"
#include "engine/view/node_kinds.h"

namespace Quenvel {

namespace {

using Kinds = std::map<std::string, std::function<std::unique_ptr<Node>()>, std::less<>>;
Kinds& KnownKinds() {
    static Kinds kinds;
    return kinds;
}

// Returns the line of the layout file that created a node: the nearest caller that isn't part of the style.
std::string CallingLine(lua_State* lua) {
    lua_Debug call{};
    std::string line;
    for (int level = 1; lua_getstack(lua, level, &call); ++level) {
        lua_getinfo(lua, "Sl", &call);
        if (call.currentline <= 0) continue;
        line = fmt::format("{}:{}", call.short_src, call.currentline);
        if (call.source[0] == '@') return line;  // files of the style have another mark
    }
    return line;
}

// Called by `Box { … }`: adds the kind and the line to the table and returns it.
int MakePart(lua_State* lua) {
    luaL_checktype(lua, 1, LUA_TTABLE);
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_setfield(lua, 1, "kind");
    lua_pushstring(lua, CallingLine(lua).c_str());
    lua_setfield(lua, 1, "written");
    lua_settop(lua, 1);
    return 1;
}

void StopEndless(lua_State* lua, lua_Debug*) { luaL_error(lua, "runs without end"); }

// The order in which attributes are applied: general ones before those that refine them, and states last.
int Rank(std::string_view key) {
    if (key.starts_with("is_")) return 3;
    return key == "flow" || key == "p" || key == "src" || key == "text" ? 0 : key == "px" || key == "py" ? 1 : 2;
}

boost::json::object InOrder(std::vector<std::pair<std::string, boost::json::value>> attributes) {
    std::ranges::sort(attributes, {},
                      [](const auto& a) { return std::pair(Rank(a.first), std::string_view(a.first)); });
    boost::json::object ordered;
    for (auto& [key, value] : attributes) ordered[key] = std::move(value);
    return ordered;
}

boost::json::value ToValue(lua_State* lua, int at, int depth = 0) {
    if (depth > 20) throw std::invalid_argument("a table that contains itself");
    at = lua_absindex(lua, at);
    switch (lua_type(lua, at)) {
        case LUA_TBOOLEAN: return lua_toboolean(lua, at) != 0;
        case LUA_TNUMBER:
            return lua_isinteger(lua, at) ? boost::json::value(lua_tointeger(lua, at)) : lua_tonumber(lua, at);
        case LUA_TSTRING: return lua_tostring(lua, at);
        case LUA_TTABLE: break;
        default: throw std::invalid_argument(fmt::format("a {} can't be a value", luaL_typename(lua, at)));
    }
    if (lua_rawlen(lua, at) > 0) {
        boost::json::array list;
        for (lua_Integer i = 1; lua_rawgeti(lua, at, i) != LUA_TNIL; ++i) {
            list.push_back(ToValue(lua, -1, depth + 1));
            lua_pop(lua, 1);
        }
        lua_pop(lua, 1);
        return list;
    }
    std::vector<std::pair<std::string, boost::json::value>> table;
    for (lua_pushnil(lua); lua_next(lua, at); lua_pop(lua, 1))
        if (lua_type(lua, -2) == LUA_TSTRING) table.emplace_back(lua_tostring(lua, -2), ToValue(lua, -1, depth + 1));
    return InOrder(std::move(table));
}

std::shared_ptr<LayoutPart> ToPart(lua_State* lua, int at, int depth = 0) {
    if (depth > 60) throw std::invalid_argument("nodes that contain themselves");
    if (!lua_checkstack(lua, 8)) throw std::invalid_argument("too large");
    at = lua_absindex(lua, at);
    auto part = std::make_shared<LayoutPart>();
    std::vector<std::pair<std::string, boost::json::value>> attributes;
    std::vector<lua_Integer> indexes;
    lua_getfield(lua, at, "written");
    if (lua_isstring(lua, -1)) part->line = lua_tostring(lua, -1);
    lua_pop(lua, 1);
    try {
        for (lua_pushnil(lua); lua_next(lua, at); lua_pop(lua, 1)) {
            if (lua_isinteger(lua, -2)) {
                indexes.push_back(lua_tointeger(lua, -2));
                continue;
            }
            if (lua_type(lua, -2) != LUA_TSTRING) continue;
            const std::string key = lua_tostring(lua, -2);
            if (key == "kind" && lua_isstring(lua, -1))
                part->kind = lua_tostring(lua, -1);
            else if (key != "written")
                attributes.emplace_back(key, ToValue(lua, -1));
        }
        if (part->kind.empty()) throw std::invalid_argument("a table that isn't a node");
        std::ranges::sort(indexes);  // `condition and Text { … }` leaves holes
        for (const lua_Integer index : indexes) {
            lua_rawgeti(lua, at, index);
            if (lua_type(lua, -1) == LUA_TSTRING)
                part->name = lua_tostring(lua, -1);
            else if (lua_istable(lua, -1))
                part->parts.push_back(ToPart(lua, -1, depth + 1));
            lua_pop(lua, 1);
        }
    } catch (const std::invalid_argument& error) {
        // Add the innermost line that is known, but only once.
        if (part->line.empty() || std::string_view(error.what()).find(".lua:") != std::string_view::npos) throw;
        throw std::invalid_argument(part->line + ": " + error.what());
    }
    part->attributes = InOrder(std::move(attributes));
    return part;
}

std::shared_ptr<const LayoutPart> EmptyScreen() {
    const auto close = std::make_shared<const LayoutPart>(LayoutPart{
        "Button",
        "closeButton",
        "",
        {{"w", 120}, {"h", 120}, {"dx", 40}, {"dy", 40}, {"radius", 34}, {"fill", "#f6ead6"}, {"hotkey", "escape"}},
        {}});
    return std::make_shared<const LayoutPart>(
        LayoutPart{"Box", "", "", {{"w", "fill"}, {"h", "fill"}, {"fill", "#14222f"}}, {close}});
}

}  // namespace

void RegisterKind(const std::string& kind, std::function<std::unique_ptr<Node>()> make) {
    KnownKinds()[kind] = std::move(make);
}

std::map<std::string, std::set<std::string>> LayoutAttributes() {
    std::map<std::string, std::set<std::string>> words{{"every", {"template"}}};
    for (const std::string& name : BehaviourNames()) words["every"].insert(name);
    const Node box;
    for (const auto& [name, take] : box.Attributes()) words["every"].emplace(name);
    for (const auto& [kind, make] : KnownKinds()) {
        words[kind];
        for (const auto& [name, take] : make()->Attributes())
            if (!box.Attributes().contains(name)) words[kind].emplace(name);
    }
    return words;
}

Layouts::Layouts() {
    RegisterEngineKinds();
    Reload();
}

Layouts::~Layouts() { lua_close(lua); }

void Layouts::Reload() {
    known.clear();
    if (lua) lua_close(lua);
    lua = luaL_newstate();
    for (const luaL_Reg& library : {luaL_Reg{"_G", luaopen_base},
                                    {"table", luaopen_table},
                                    {"string", luaopen_string},
                                    {"math", luaopen_math},
                                    {"utf8", luaopen_utf8}}) {
        luaL_requiref(lua, library.name, library.func, 1);
        lua_pop(lua, 1);
    }
    for (const char* const outside : {"dofile", "load", "loadfile", "print", "collectgarbage"}) {
        lua_pushnil(lua);
        lua_setglobal(lua, outside);
    }
    for (const auto& [kind, make] : KnownKinds()) {
        lua_pushstring(lua, kind.c_str());
        lua_pushcclosure(lua, MakePart, 1);
        lua_setglobal(lua, kind.c_str());
    }
    lua_pushlightuserdata(lua, this);
    lua_pushcclosure(lua, CallLayout, 1);
    lua_setglobal(lua, "Layout");
    if (!styleFolder.empty()) RunStyle();
}

void Layouts::LoadStyle(const std::filesystem::path& folder) {
    styleFolder = folder;
    Reload();
}

namespace {
std::vector<std::filesystem::path> LuaFiles(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator file(folder, error), end; !error && file != end;
         file.increment(error))
        if (file->path().extension() == ".lua") files.push_back(file->path());
    if (error) spdlog::error("No layouts in {}: {}", folder.string(), error.message());
    std::ranges::sort(files);
    return files;
}

// Runs the file with the table on top of the stack as its globals. Throws on errors.
void RunFile(lua_State* lua, const std::filesystem::path& file, const char* mark) {
    const std::string code = ReadFile(file).value_or("");
    const std::string chunk = mark + file.filename().string();
    bool failed = luaL_loadbufferx(lua, code.data(), code.size(), chunk.c_str(), "t") != LUA_OK;
    if (!failed) {
        lua_insert(lua, -2);
        lua_setupvalue(lua, -2, 1);
        lua_sethook(lua, StopEndless, LUA_MASKCOUNT, 20'000'000);
        failed = lua_pcall(lua, 0, 1, 0) != LUA_OK;
    }
    if (!failed) return;
    const char* const message = lua_tostring(lua, -1);
    throw std::runtime_error(message ? message : "unknown error");
}
}  // namespace

void Layouts::RunStyle() {
    for (const std::filesystem::path& file : LuaFiles(styleFolder)) try {
            lua_settop(lua, 0);
            lua_pushglobaltable(lua);
            RunFile(lua, file, "=");
        } catch (const std::exception& error) {
            spdlog::error("Style: {}", error.what());
        }
    lua_settop(lua, 0);
    lua_getglobal(lua, "colors");
    if (lua_istable(lua, -1)) {
        const boost::json::value colors = ToValue(lua, -1);
        for (const auto& [role, pair] : colors.as_object()) {
            const Color light = Color::Parse(pair.is_array() ? pair.at(0).as_string() : pair.as_string());
            theme.SetColor(role, light, pair.is_array() ? Color::Parse(pair.at(1).as_string()) : light);
        }
    }
    lua_settop(lua, 0);
}

void Layouts::AddFolder(const std::filesystem::path& folder) {
    for (const std::filesystem::path& file : LuaFiles(folder)) files[file.stem().string()] = file;
}

void Layouts::Push(const std::string& name) {
    const auto file = files.find(name);
    if (file == files.end()) throw std::runtime_error(name + ".lua: no such layout");
    lua_newtable(lua);  // the globals of a layout are local to it
    lua_newtable(lua);
    lua_pushglobaltable(lua);
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, -2);
    RunFile(lua, file->second, "@");
    if (!lua_istable(lua, -1)) throw std::runtime_error(name + ".lua: returns no layout");
}

// Called by `Layout "book_card"`: returns the table of another layout, which becomes a part of this one.
int Layouts::CallLayout(lua_State* lua) {
    const char* const name = luaL_checkstring(lua, 1);
    Layouts* const self = static_cast<Layouts*>(lua_touserdata(lua, lua_upvalueindex(1)));
    bool failed = false;
    try {
        if (!lua_checkstack(lua, 20)) throw std::runtime_error("layouts that contain each other");
        self->Push(name);
    } catch (const std::exception& error) {
        lua_pushstring(lua, error.what());
        failed = true;
    }
    return failed ? lua_error(lua) : 1;
}

std::shared_ptr<const LayoutPart> Layouts::Read(const std::string& name) {
    std::shared_ptr<const LayoutPart>& part = known[name];
    if (part) return part;
    lua_settop(lua, 0);
    try {
        Push(name);
        const std::shared_ptr<LayoutPart> read = ToPart(lua, -1);
        if (!read->line.starts_with(name)) read->line = name + ".lua";  // `return Window { … }` has no line
        part = read;
    } catch (const std::exception& error) {
        spdlog::error("Layout {}: {}", name, error.what());
        part = EmptyScreen();
    }
    lua_settop(lua, 0);
    return part;
}

std::unique_ptr<Node> Layouts::Build(const std::string& name) { return Build(Read(name)); }

std::unique_ptr<Node> Layouts::Build(std::shared_ptr<const LayoutPart> part) {
    if (part->attributes.contains("template")) return std::make_unique<Template>(std::move(part));
    const auto kind = KnownKinds().find(part->kind);
    std::unique_ptr<Node> node = kind == KnownKinds().end() ? std::make_unique<Node>() : kind->second();
    node->name = part->name;
    node->SetPart(part);
    for (const std::shared_ptr<const LayoutPart>& inner : part->parts) node->Adopt(Build(inner));
    for (const auto& [key, value] : part->attributes) try {
            if (node->Apply(key, value)) continue;
            if (const Behaviour* const behaviour = FindBehaviour(key)) (*behaviour)(*node, value);
        } catch (const std::exception& error) {
            spdlog::error("Layout {}: {}: {}", part->line, std::string_view(key), error.what());
        }
    return node;
}

}  // namespace Quenvel
