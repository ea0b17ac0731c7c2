#pragma once

#include <boost/json/value.hpp>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

class CloudTree;

// A place in the tree, whether or not it has a value. A default-constructed node is invalid: writing to it does
// nothing, and reading it finds nothing.
class CloudNode {
  public:
    using Json = boost::json::value;

    CloudNode() = default;

    // `key` may contain any characters, slashes included. An empty key gives an invalid node.
    CloudNode Child(std::string_view key) const;
    CloudNode Parent() const;
    bool IsValid() const { return tree != nullptr; }

    // Null removes the node. If the tree can't be read now, logs an error and writes nothing.
    void Write(Json value) const;
    void Remove() const { Write(nullptr); }
    // Returns nullopt if there is no such node. Throws if the tree can't be read now; a retry may succeed.
    std::optional<Json> Read() const;

    // Calls `handler` once after it was connected and then after every change, including changes by the handler's
    // owner. The call always comes in a later frame phase, with the value as it is then. Ends with `owner`.
    using ValueHandler = std::function<void(const Json* value)>;  // nullptr if there is no such node
    Connection OnValue(Owner* owner, ValueHandler handler) const;
    // Calls `handler` for each child, and again for each child that is added or changes.
    using ChildHandler = std::function<void(std::string_view key, const Json& value)>;
    Connection OnChildren(Owner* owner, ChildHandler handler) const;
    // Calls `handler` with the `count` children whose value `orderedBy` is highest, in descending order.
    using TopHandler = std::function<void(const boost::json::object& children)>;
    Connection OnTop(Owner* owner, std::string orderedBy, std::size_t count, TopHandler handler) const;

    // Whether a handler is connected to this node, its parents or anything below it.
    bool IsFollowed() const;

    static std::string NewKey();  // unique; keys sort in the order of their creation

  private:
    friend class CloudTree;
    CloudNode(CloudTree* ofTree, std::vector<std::string> keys) : tree(ofTree), path(std::move(keys)) {}
    CloudTree* tree = nullptr;
    std::vector<std::string> path;
};

// A JSON tree in memory that is stored in a file. It holds the player's data and, without a server, that of all
// players. The writes of a frame are saved atomically, a frame or two later. A damaged file is kept under another name
// and replaced by a new one with everything that could be recovered.
class CloudTree : public Current<CloudTree>, public Owner {
  public:
    explicit CloudTree(std::filesystem::path treeFile);
    ~CloudTree();  // saves

    using Path = std::vector<std::string>;
    CloudNode Root() { return {this, {}}; }
    CloudNode At(Path path) { return {this, std::move(path)}; }

    // Servers store a tree as single values, by their encoded paths: "users/ann/diamonds/". Everything below
    // `valueDepth` is part of the value at that depth. Never change the encoding or the depth: servers already have
    // such values.
    static constexpr int valueDepth = 7;
    using Values = std::map<std::string, std::string, std::less<>>;  // as JSON
    static Values ValuesIn(const CloudNode::Json& node, const Path& at);
    static std::string Encode(const Path& path);
    static Path Decode(std::string_view text);  // empty if the text is invalid

    // Raised by each write, immediately after it. `before` and `after` are null if there is no such node.
    struct Change {
        const Path& path;
        const CloudNode::Json& before;
        const CloudNode::Json& after;
    };
    Signal<const Change&> Changed;

    // Ends when everything written so far is on disk. Wait for it before an action that can't be undone.
    Task<> Saved();
    // Tries to save immediately. Returns false if that failed; saving is then retried in the background.
    Task<bool> TrySave();
    // Saves without returning to the frame loop, for a game that closes or goes to the background.
    bool SaveNow();
    Signal<> SavingFails;  // raised after repeated failures, once until saving works again

    // Whether the file was damaged when this run started, so that some data may be lost.
    bool WasDamaged() const { return wasDamaged; }

  private:
    friend class CloudNode;
    struct Follower;
    struct Row;
    struct Batch;
    class File;

    void Open();
    std::shared_ptr<Batch> TakeUnsaved();
    static void AddRows(const boost::json::value& node, const std::string& path, int depth, int maxDepth,
                        std::vector<Row>& rows);
    void Write(const Path& path, boost::json::value value);
    Connection Follow(Path path, CloudNode::ValueHandler handler);
    void MarkDue(const std::shared_ptr<Follower>& follower);
    void NotifyFollowers(double);
    Task<> Save();

    const std::filesystem::path location;
    std::shared_ptr<File> file;  // nullptr until the file could be read
    boost::json::value root;
    std::vector<std::shared_ptr<Follower>> followers;
    std::vector<std::shared_ptr<Follower>> due;
    std::shared_ptr<Batch> unsaved;     // the writes of this frame
    std::shared_ptr<Batch> beingSaved;  // earlier writes
    std::uint64_t writes = 0;
    std::uint64_t savedWrites = 0;
    std::uint64_t failedSaves = 0;
    double retryAt = 0;  // real time, after a failure
    bool wasDamaged = false;
    Task<> saving;
};

}  // namespace Quenvel
