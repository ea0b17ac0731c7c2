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

// The layout files: each is a Lua table that says how a screen looks, read once and then copied. They see nothing but
// the kinds of nodes, the style's pieces and plain Lua.
//     return Window { dim = 0.6, Card { Text { "title", style = "heading" }, Button { "close", text = "Close" } } }
class Layouts : public Current<Layouts> {
  public:
    Layouts();
    ~Layouts();

    // The style: colours and shared pieces, which every layout may use.
    void LoadStyle(const std::filesystem::path& folder);
    // Layouts are found by file name, in the folder and all below it.
    void AddFolder(const std::filesystem::path& folder);
    bool Has(const std::string& name) const { return files.contains(name); }

    // A file that is missing or faulty is logged, and the screen is empty but for a button that closes it.
    std::unique_ptr<Node> Build(const std::string& name);
    static std::unique_ptr<Node> Build(std::shared_ptr<const LayoutPart> part);

    // Forgets what was read, to see changed files.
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

// Makes a kind of node known to layout files.
void RegisterKind(const std::string& kind, std::function<std::unique_ptr<Node>()> make);
template <class T>
void RegisterKind(const std::string& kind) {
    RegisterKind(kind, [] { return std::make_unique<T>(); });
}

// The words that layouts know: the attributes of each kind of node, under "every" those of all of them.
std::map<std::string, std::set<std::string>> LayoutWords();

}  // namespace Quenvel
