#include "platform/cloud_tree.h"

#include <fmt/format.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <atomic>
#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>
#include <charconv>
#include <chrono>
#include <cmath>
#include <mutex>
#include <random>
#include <span>

#include "engine/loop/jobs.h"
#include "engine/net/url.h"
#include "engine/storage/database.h"
#include "engine/storage/salvage.h"

namespace Quenvel {

using boost::json::object;
using boost::json::value;

namespace {

// A list is a node like any other: its children are called 0, 1, 2…
object ChildrenOf(const value& node) {
    if (const object* const children = node.if_object()) return *children;
    object children;
    if (const boost::json::array* const list = node.if_array())
        for (const value& entry : *list) children[std::to_string(children.size())] = entry;
    return children;
}

const value* NodeAt(const value& root, std::span<const std::string> path) {
    const value* node = &root;
    for (const std::string& key : path) {
        if (const boost::json::array* const list = node->if_array()) {
            std::size_t place = 0;
            const char* const end = key.data() + key.size();
            node = std::from_chars(key.data(), end, place).ptr == end ? list->if_contains(place) : nullptr;
        } else {
            node = node->is_object() ? node->get_object().if_contains(key) : nullptr;
        }
        if (!node) return nullptr;
    }
    return node;
}

// One change to the tree, the same when it happens and when it is read back from the file. Null removes, and with the
// last child goes its parent.
void Put(value& node, std::span<const std::string> path, const value& content, bool atEnd) {
    if (path.empty()) {
        node = content;
        return;
    }
    if (!node.is_object()) {
        if (content.is_null() && !node.is_array()) return;
        node = ChildrenOf(node);
    }
    object& children = node.get_object();
    const std::string& key = path.front();
    if (const auto old = children.find(key); atEnd && path.size() == 1 && old != children.end())
        children.stable_erase(old);
    value& child = children[key];
    Put(child, path.subspan(1), content, atEnd);
    const bool isEmptied = content.is_null() && child.is_object() && child.get_object().empty();
    if (child.is_null() || isEmptied) children.stable_erase(children.find(key));
}

// Above this place a write changes nothing but what lies on its way.
CloudTree::Path PlaceOfChange(const value& root, const CloudTree::Path& path) {
    CloudTree::Path place;
    const value* node = &root;
    for (const std::string& key : path) {
        const object* const children = node ? node->if_object() : nullptr;
        const bool isSingleValue = node && !place.empty() && (!children || children->empty());
        if (isSingleValue || place.size() == CloudTree::valueDepth) break;
        place.push_back(key);
        node = children ? children->if_contains(key) : nullptr;
    }
    return place;
}

}  // namespace

// Each key ends with "/", which no key holds, so all that lies below a node begins like the node.
std::string CloudTree::Encode(const Path& path) {
    std::string text;
    for (const std::string& key : path) text += EncodeUrlPart(key) + "/";
    return text;
}

CloudTree::Path CloudTree::Decode(std::string_view text) {
    constexpr std::size_t deepest = 100;
    Path path;
    while (!text.empty()) {
        const std::size_t end = text.find('/');
        const std::optional<std::string> key = DecodeUrlPart(text.substr(0, end));
        if (end == std::string_view::npos || !key || key->empty() || path.size() == deepest) return {};
        path.push_back(*key);
        text.remove_prefix(end + 1);
    }
    return path;
}

// --- The file --------------------------------------------------------------------------------------------------------

struct CloudTree::Row {
    std::string path;
    std::optional<std::string> text;  // none: removed
    bool isNew = false;               // comes after its brothers
};

struct CloudTree::Batch {
    std::vector<Row> rows;
    std::uint64_t upTo = 0;  // all writes of this run up to this one are in it or in the file
    bool isWhole = false;    // holds the whole tree, for a new file
};

// A row for each written node, in the order in which they came to be. What is written to a node replaces the rows below
// it, so that reading them in order gives the tree again.
class CloudTree::Store {
  public:
    explicit Store(std::filesystem::path kept) : file(std::move(kept)) {}

    // Throws when the file cannot be read now; of a damaged one it gives what can be read.
    value Load() {
        value tree = object();
        if (!std::filesystem::exists(file) && std::filesystem::exists(renewed))
            std::filesystem::rename(renewed, file);       // a kill came before that
        if (!std::filesystem::exists(file)) return tree;  // making it takes long: the first write does
        try {
            Open();
            Read(tree);
        } catch (const DatabaseError& error) {
            if (!error.IsDamaged()) throw;
            spdlog::error("The cloud tree is damaged: {}", error.what());
            isDamaged = true;
            tree = object();
            for (const auto& [number, columns] : SalvageRows(file))
                if (columns.size() == 4 && columns[1]) Restore(tree, *columns[1], columns[3], columns[2] == "1");
        }
        return tree;
    }

    // From the first sign of damage until the whole tree was written.
    bool IsDamaged() const { return isDamaged; }

    // Whoever comes second finds the work done. Throws when the disk refuses; then nothing has changed.
    void Write(const Batch& batch) {
        const std::lock_guard hold(lock);
        if (batch.upTo <= written) return;
        try {
            if (batch.isWhole) {
                Renew(batch);
            } else {
                Open();
                Put(*database, batch);
            }
        } catch (const DatabaseError& error) {
            if (error.IsDamaged()) isDamaged = true;
            throw;
        }
        written = batch.upTo;
    }

  private:
    void Open() {
        if (!database) database = Make(file);
    }

    static std::unique_ptr<Database> Make(const std::filesystem::path& place) {
        auto made = std::make_unique<Database>(place, Database::WaitForDisk::Yes);
        made->Run("PRAGMA secure_delete = ON");  // nothing old lies about that could be taken for a row
        made->Run(
            "CREATE TABLE IF NOT EXISTS node (number INTEGER PRIMARY KEY, path TEXT NOT NULL UNIQUE, isNew INTEGER, "
            "json TEXT)");
        return made;
    }

    void Read(value& tree) {
        std::vector<std::int64_t> idle;  // removed nodes of which nothing is left
        for (Rows rows = database->Query("SELECT number, path, isNew, json FROM node ORDER BY number"); rows.Next();) {
            std::optional<std::string_view> text;
            if (rows.KindOf(3) != Rows::Kind::None) text = rows.Text(3);
            if (!text && !NodeAt(tree, Decode(rows.Text(1)))) idle.push_back(rows.Integer(0));
            if (!Restore(tree, rows.Text(1), text, rows.Integer(2) != 0)) isDamaged = true;
        }
        for (const std::int64_t number : idle) database->Run("DELETE FROM node WHERE number = ?", number);
    }

    // False: the row is damaged, and left out.
    static bool Restore(value& root, std::string_view name, std::optional<std::string_view> text, bool isNew) {
        const std::vector<std::string> path = Decode(name);
        value content;
        boost::system::error_code error;
        boost::json::parse_options options;
        options.allow_invalid_utf8 = true;  // a wrong letter costs a letter
        if (text) content = boost::json::parse(*text, error, {}, options);
        if (path.empty() || error) {
            spdlog::error("The node {} cannot be read: {}", name, error ? error.message() : "it has no place");
            return false;
        }
        Quenvel::Put(root, path, content, isNew);
        return true;
    }

    static void Put(Database& to, const Batch& batch) {
        Transaction transaction(to);
        for (const Row& row : batch.rows) {
            const std::string& below = row.path;
            std::string after = row.path;
            after.back() = '/' + 1;
            to.Run("DELETE FROM node WHERE path > ? AND path < ?", below, after);
            if (row.isNew) to.Run("DELETE FROM node WHERE path = ?", row.path);
            to.Run(
                "INSERT INTO node (path, isNew, json) VALUES (?, ?, ?) ON CONFLICT (path) DO UPDATE SET json = "
                "excluded.json",
                row.path, row.isNew, row.text);
        }
        transaction.Commit();
    }

    // The new file is complete before the damaged one is put aside.
    void Renew(const Batch& whole) {
        for (const char* const side : {"", "-wal", "-shm"}) std::filesystem::remove(renewed.string() + side);
        Put(*Make(renewed), whole);
        database.reset();
        if (std::filesystem::exists(file))
            spdlog::warn("The damaged cloud tree is now {}", Database::MoveAside(file).string());
        std::filesystem::rename(renewed, file);
        isDamaged = false;
    }

    const std::filesystem::path file;
    const std::filesystem::path renewed = file.string() + ".new";
    std::mutex lock;
    std::unique_ptr<Database> database;
    std::uint64_t written = 0;
    std::atomic<bool> isDamaged = false;
};

// --- The tree --------------------------------------------------------------------------------------------------------

struct CloudTree::Follower : Detail::SlotBase {
    Path path;
    CloudNode::ValueHandler handler;
    bool isDue = false;
};

CloudTree::CloudTree(std::filesystem::path kept) : file(std::move(kept)), unsaved(std::make_shared<Batch>()) {
    FrameLoop::Get().During(Phase::Reports).Connect(this, &CloudTree::Report);
    try {
        Open();
    } catch (const std::exception& error) {
        spdlog::error("The cloud tree cannot be read: {}", error.what());
    }
}

CloudTree::~CloudTree() {
    saving.Cancel();
    SaveNow();
}

void CloudTree::Open() {
    if (store) return;
    auto opened = std::make_shared<Store>(file);
    root = opened->Load();
    store = std::move(opened);
    wasDamaged = store->IsDamaged();
    if (wasDamaged) {
        ++writes;
        saving = Save();
    }
    for (const std::shared_ptr<Follower>& follower : followers) MarkDue(follower);
}

void CloudTree::Write(const Path& path, value content) {
    const std::string name = Encode(path);
    if (path.empty() || !store) {
        spdlog::error("Not written to the cloud tree: {}", path.empty() ? "all of it at once" : name);
        return;
    }
    std::optional<std::string> text;
    if (!content.is_null()) text = boost::json::serialize(content);
    const value* const old = NodeAt(root, path);
    if (old ? text == boost::json::serialize(*old) : !text) return;

    const auto valueAt = [this](const Path& place) {
        const value* const found = NodeAt(root, place);
        return found ? *found : value();
    };
    const bool isWatched = Changed.HasHandlers();
    const Path place = isWatched ? PlaceOfChange(root, path) : Path();
    const value before = isWatched ? valueAt(place) : value();

    unsaved->rows.push_back({name, std::move(text), !old});
    Put(root, path, content, !old);
    ++writes;
    for (const std::shared_ptr<Follower>& follower : followers) {
        const std::size_t shared = std::min(path.size(), follower->path.size());
        if (std::equal(path.begin(), path.begin() + static_cast<std::ptrdiff_t>(shared), follower->path.begin()))
            MarkDue(follower);
    }
    if (saving.IsDone()) saving = Save();
    if (isWatched) Changed.Raise({place, before, valueAt(place)});
}

// A damaged file is replaced by one that holds all.
std::shared_ptr<CloudTree::Batch> CloudTree::TakeUnsaved() {
    std::shared_ptr<Batch> taken = std::exchange(unsaved, std::make_shared<Batch>());
    if (store->IsDamaged()) {
        *taken = {.isWhole = true};
        constexpr int deepest = 5;  // as the single values of a player stand: damage costs little then
        AddRows(root, "", 0, deepest, taken->rows);
    }
    taken->upTo = writes;
    return taken;
}

void CloudTree::AddRows(const value& node, const std::string& path, int depth, int deepest, std::vector<Row>& rows) {
    const object* const children = node.if_object();
    if (depth == deepest || !children || (children->empty() && depth > 0)) {
        rows.push_back({path, boost::json::serialize(node), true});
        return;
    }
    for (const auto& [key, child] : *children)
        AddRows(child, path + EncodeUrlPart(key) + "/", depth + 1, deepest, rows);
}

CloudTree::Values CloudTree::ValuesIn(const value& node, const Path& at) {
    std::vector<Row> rows;
    if (!node.is_null()) AddRows(node, Encode(at), static_cast<int>(at.size()), valueDepth, rows);
    Values values;
    for (Row& row : rows) values.emplace(std::move(row.path), std::move(*row.text));
    return values;
}

Task<> CloudTree::Save() {
    int failures = 0;
    while (savedWrites < writes) {
        co_await EndOfFrame();
        if (!beingSaved || store->IsDamaged()) beingSaved = TakeUnsaved();
        const std::shared_ptr<Batch> batch = beingSaved;
        try {
            co_await RunJob<bool>([to = store, batch] {
                to->Write(*batch);
                return true;
            });
            savedWrites = std::max(savedWrites, batch->upTo);
            if (beingSaved == batch) beingSaved = nullptr;
            failures = 0;
            continue;
        } catch (const std::exception& error) {
            spdlog::error("The cloud tree is not saved: {}", error.what());
        }
        ++failedSaves;
        if (++failures == 2) SavingFails.Raise();  // one may be chance
        nextTry = FrameLoop::Get().RealTime() + std::min(std::ldexp(0.5, failures), 60.0);
        co_await Until([this] { return FrameLoop::Get().RealTime() >= nextTry; });
    }
}

Task<> CloudTree::Saved() {
    const std::function<bool()> areSaved = [this, upTo = writes] { return savedWrites >= upTo; };
    co_await Until(areSaved);
}

Task<bool> CloudTree::TrySave() {
    nextTry = 0;
    const std::uint64_t upTo = writes;
    const std::uint64_t before = failedSaves;
    co_await Until([this, upTo, before] { return savedWrites >= upTo || failedSaves > before; });
    co_return savedWrites >= upTo;
}

bool CloudTree::SaveNow() {
    if (!store) return false;
    const bool isWhole = store->IsDamaged();
    try {
        if (beingSaved && !isWhole) store->Write(*beingSaved);
        beingSaved = TakeUnsaved();
        store->Write(*beingSaved);
        beingSaved = nullptr;
        savedWrites = writes;
        return true;
    } catch (const std::exception& error) {
        spdlog::error("The cloud tree is not saved: {}", error.what());
        return !isWhole && store->IsDamaged() && SaveNow();
    }
}

Connection CloudTree::Follow(Path path, CloudNode::ValueHandler handler) {
    std::erase_if(followers, [](const auto& follower) { return !follower->connected; });
    const auto follower = std::make_shared<Follower>();
    follower->path = std::move(path);
    follower->handler = std::move(handler);
    followers.push_back(follower);
    MarkDue(follower);
    return Connection(follower);
}

void CloudTree::MarkDue(const std::shared_ptr<Follower>& follower) {
    if (!std::exchange(follower->isDue, true)) due.push_back(follower);
}

void CloudTree::Report(double) {
    if (!store) return;
    for (const std::shared_ptr<Follower>& follower : std::exchange(due, {})) {
        follower->isDue = false;
        if (!follower->connected) continue;
        try {
            const value* const found = NodeAt(root, follower->path);
            const value content = found ? *found : value();  // the handler may write
            follower->handler(found ? &content : nullptr);
        } catch (const std::exception& error) {
            spdlog::error("A report of {} failed: {}", Encode(follower->path), error.what());
        }
    }
}

// --- A place in it ---------------------------------------------------------------------------------------------------

CloudNode CloudNode::Child(std::string_view key) const {
    if (!tree) return {};
    if (key.empty()) {
        spdlog::error("An empty key below {} leads nowhere", CloudTree::Encode(path));
        return {};
    }
    CloudNode child = *this;
    child.path.emplace_back(key);
    return child;
}

CloudNode CloudNode::Parent() const {
    if (path.empty()) return {};
    return {tree, {path.begin(), path.end() - 1}};
}

void CloudNode::Write(Json content) const {
    if (tree) tree->Write(path, std::move(content));
}

Task<std::optional<CloudNode::Json>> CloudNode::Read() const {
    if (!tree) co_return std::nullopt;
    tree->Open();
    const Json* const found = NodeAt(tree->root, path);
    co_return found ? std::optional(*found) : std::nullopt;
}

Connection CloudNode::OnValue(Owner* owner, ValueHandler handler) const {
    if (!tree) return {};
    Connection connection = tree->Follow(path, std::move(handler));
    owner->Keep(connection);
    return connection;
}

Connection CloudNode::OnChildren(Owner* owner, ChildHandler handler) const {
    const auto itself = std::make_shared<Connection>();
    *itself = OnValue(owner, [itself, handler = std::move(handler), known = object()](const Json* now) mutable {
        const object before = std::exchange(known, now ? ChildrenOf(*now) : object());
        const object children = known;  // a handler may end this follower
        for (const auto& [key, child] : children) {
            if (!itself->IsConnected()) return;
            const Json* const old = before.if_contains(key);
            if (!old || *old != child) handler(key, child);
        }
    });
    return *itself;
}

Connection CloudNode::OnTop(Owner* owner, std::string orderedBy, std::size_t count, TopHandler handler) const {
    return OnValue(owner, [orderedBy = std::move(orderedBy), count, handler = std::move(handler)](const Json* now) {
        const object children = now ? ChildrenOf(*now) : object();
        std::vector<std::pair<double, std::string_view>> order;
        for (const auto& [key, child] : children) {
            const Json* const number = child.is_object() ? child.get_object().if_contains(orderedBy) : nullptr;
            boost::system::error_code notNumber;
            const double points = number ? number->to_number<double>(notNumber) : 0;
            order.emplace_back(notNumber ? 0 : points, key);
        }
        std::ranges::stable_sort(order, std::ranges::greater(), &std::pair<double, std::string_view>::first);
        object top;
        for (const auto& [points, key] : order)
            if (top.size() < count) top[key] = children.at(key);
        handler(top);
    });
}

bool CloudNode::IsFollowed() const {
    return tree && std::ranges::any_of(tree->followers, [this](const auto& follower) {
               const std::size_t shared = std::min(path.size(), follower->path.size());
               return follower->connected && std::equal(path.begin(), path.begin() + shared, follower->path.begin());
           });
}

std::string CloudNode::NewKey() {
    static std::uint64_t last = 0;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    last = std::max<std::uint64_t>(last + 1, std::chrono::duration_cast<std::chrono::microseconds>(now).count());
    static std::mt19937 random{std::random_device()()};
    return fmt::format("{:016x}{:08x}", last, random());
}

}  // namespace Quenvel
