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

// A place in the tree, whether or not anything is stored there. One made without a tree is nowhere: nothing is written
// and nothing found.
class CloudNode {
  public:
    using Json = boost::json::value;

    CloudNode() = default;

    // A key is always one step, whatever it holds. An empty one leads nowhere.
    CloudNode Child(std::string_view key) const;
    CloudNode Parent() const;
    bool IsSomewhere() const { return tree != nullptr; }

    void Write(Json value) const;  // null removes
    void Remove() const { Write(nullptr); }
    // None: there is no such node. Throws when the tree cannot be read; another try may succeed.
    Task<std::optional<Json>> Read() const;

    // Followers hear the value once after they connect and then after every change, their own writes included: always
    // in a later turn, and as it is then. They end with their owner.
    using ValueHandler = std::function<void(const Json* value)>;  // none: there is no such node
    Connection OnValue(Owner* owner, ValueHandler handler) const;
    // Each child, then each that is added or changes.
    using ChildHandler = std::function<void(std::string_view key, const Json& value)>;
    Connection OnChildren(Owner* owner, ChildHandler handler) const;
    // The children with the highest numbers below `orderedBy`, highest first.
    using TopHandler = std::function<void(const boost::json::object& children)>;
    Connection OnTop(Owner* owner, std::string orderedBy, std::size_t count, TopHandler handler) const;

    // Whether anybody follows it, or what lies above or below.
    bool IsFollowed() const;

    static std::string NewKey();  // in the order of creation

  private:
    friend class CloudTree;
    CloudNode(CloudTree* of, std::vector<std::string> keys) : tree(of), path(std::move(keys)) {}
    CloudTree* tree = nullptr;
    std::vector<std::string> path;
};

// The database of all players: a tree of JSON in memory, kept in a file. What is written in one frame reaches the disk
// together, a frame or two later, or not at all. A damaged file is put aside, and one with all that could be read of it
// takes its place.
class CloudTree : public Current<CloudTree>, public Owner {
  public:
    explicit CloudTree(std::filesystem::path place);
    ~CloudTree();  // saves

    using Path = std::vector<std::string>;
    CloudNode Root() { return {this, {}}; }
    CloudNode At(Path path) { return {this, std::move(path)}; }

    // For servers a tree is split into single values, each under the keys that lead to it as one text:
    // "users/ann/diamonds/". What stands deeper than this belongs to the value above it. Servers already hold values
    // under these texts: never change how they are made.
    static constexpr int valueDepth = 7;
    using Values = std::map<std::string, std::string, std::less<>>;  // as JSON
    static Values ValuesIn(const CloudNode::Json& node, const Path& at);
    static std::string Encode(const Path& path);
    static Path Decode(std::string_view text);  // empty: it is no path

    // Raised with each change, as soon as it stands. Null: there is no such node.
    struct Change {
        const Path& path;
        const CloudNode::Json& before;
        const CloudNode::Json& after;
    };
    Signal<const Change&> Changed;

    // Ends when all that was written so far is on disk. Wait for it before something happens that cannot be undone.
    Task<> Saved();
    // Whether it is, after one try. False: the disk refuses; it will be tried again.
    Task<bool> TrySave();
    // The same at once, for a program that closes or is put aside.
    bool SaveNow();
    Signal<> SavingFails;  // raised once, until it works again

    // Something was lost before this run began.
    bool WasDamaged() const { return wasDamaged; }

  private:
    friend class CloudNode;
    struct Follower;
    struct Row;
    struct Batch;
    class File;

    void Open();
    std::shared_ptr<Batch> TakeUnsaved();
    static void AddRows(const boost::json::value& node, const std::string& path, int depth, int deepest,
                        std::vector<Row>& rows);
    void Write(const Path& path, boost::json::value value);
    Connection Follow(Path path, CloudNode::ValueHandler handler);
    void MarkDue(const std::shared_ptr<Follower>& follower);
    void Report(double);
    Task<> Save();

    const std::filesystem::path location;
    std::shared_ptr<File> file;  // none: could not be read yet
    boost::json::value root;
    std::vector<std::shared_ptr<Follower>> followers;
    std::vector<std::shared_ptr<Follower>> due;
    std::shared_ptr<Batch> unsaved;     // the writes of this frame
    std::shared_ptr<Batch> beingSaved;  // those before
    std::uint64_t writes = 0;
    std::uint64_t savedWrites = 0;
    std::uint64_t failedSaves = 0;
    double nextTry = 0;  // real time, after a failed one
    bool wasDamaged = false;
    Task<> saving;
};

}  // namespace Quenvel
