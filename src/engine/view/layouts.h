#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/current.h"
#include "engine/view/node.h"
#include "engine/view/theme.h"

struct lua_State;

namespace Quenvel {

// A node as its layout file describes it.
struct LayoutPart {
    std::string kind;
    std::string name;
    std::string line;  // "message_window.lua:12", for the log
    boost::json::object attributes;
    std::vector<std::shared_ptr<const LayoutPart>> parts;
};

// Reads layout files, each of which returns a Lua table that describes a screen. A file is read once and then copied.
// It can only use the kinds of nodes, the layout functions of the style and the basic libraries of Lua.
//     return Window { dim = 0.6, Card { Text { "title", style = "heading" }, Button { "close", text = "Close" } } }
class Layouts : public Current<Layouts> {
  public:
    Layouts();
    ~Layouts();

    // Loads the style: colors and layout functions that every layout can use.
    void LoadStyle(const std::filesystem::path& folder);
    // Adds all layouts in the folder and its subfolders. They are identified by their file names.
    void AddFolder(const std::filesystem::path& folder);
    bool Has(const std::string& name) const { return files.contains(name); }

    // If the file is missing or invalid, logs the error and returns an empty screen with a close button.
    std::unique_ptr<Node> Build(const std::string& name);
    static std::unique_ptr<Node> Build(std::shared_ptr<const LayoutPart> part);

    // Reads all files again when they are needed, because they may have changed.
    void Reload();

    Theme theme;

  private:
    std::shared_ptr<const LayoutPart> Read(const std::string& name);
    void RunStyle();
    void Push(const std::string& name);  // runs a layout file and leaves its table on the stack
    static int CallLayout(lua_State* lua);

    lua_State* lua = nullptr;
    std::filesystem::path styleFolder;
    std::map<std::string, std::filesystem::path> files;
    std::map<std::string, std::shared_ptr<const LayoutPart>> known;
};

// Makes a kind of node available to layout files.
void RegisterKind(const std::string& kind, std::function<std::unique_ptr<Node>()> make);
template <class T>
void RegisterKind(const std::string& kind) {
    RegisterKind(kind, [] { return std::make_unique<T>(); });
}

// Returns the attributes of each kind of node. Those that all kinds have are listed under "every".
std::map<std::string, std::set<std::string>> LayoutAttributes();

}  // namespace Quenvel
