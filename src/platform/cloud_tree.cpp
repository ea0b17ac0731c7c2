#include "platform/cloud_tree.h"

#include <fmt/format.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <boost/json/serialize.hpp>
#include <chrono>
#include <cmath>
#include <random>

#include "engine/loop/jobs.h"
#include "engine/net/url.h"
#include "platform/cloud_tree_file.h"
#include "platform/json_tree.h"

namespace Quenvel {

using boost::json::object;
using boost::json::value;

namespace {

// Whether one path starts with the other, or both are equal.
bool DoPathsOverlap(const CloudTree::Path& a, const CloudTree::Path& b) {
    const auto shared = static_cast<std::ptrdiff_t>(std::min(a.size(), b.size()));
    return std::equal(a.begin(), a.begin() + shared, b.begin());
}

// Returns the path of the node that a write to `path` changes: that node, or the single value that it is part of.
CloudTree::Path ChangedPath(const value& root, const CloudTree::Path& path) {
    CloudTree::Path changed;
    const value* node = &root;
    for (const std::string& key : path) {
        const object* const children = node ? node->if_object() : nullptr;
        const bool isSingleValue = node && !changed.empty() && (!children || children->empty());
        if (isSingleValue || changed.size() == CloudTree::valueDepth) break;
        changed.push_back(key);
        node = children ? children->if_contains(key) : nullptr;
    }
    return changed;
}

}  // namespace

// Each key ends with "/", which is escaped in keys. So the paths of all descendants start with the path of the node.
std::string CloudTree::Encode(const Path& path) {
    std::string text;
    for (const std::string& key : path) text += EncodeUrlPart(key) + "/";
    return text;
}

CloudTree::Path CloudTree::Decode(std::string_view text) {
    constexpr std::size_t maxDepth = 100;
    Path path;
    while (!text.empty()) {
        const std::size_t end = text.find('/');
        const std::optional<std::string> key = DecodeUrlPart(text.substr(0, end));
        if (end == std::string_view::npos || !key || key->empty() || path.size() == maxDepth) return {};
        path.push_back(*key);
        text.remove_prefix(end + 1);
    }
    return path;
}

struct CloudTree::Follower : Detail::SlotBase {
    Path path;
    CloudNode::ValueHandler handler;
    bool isDue = false;
};

CloudTree::CloudTree(std::filesystem::path treeFile)
    : location(std::move(treeFile)), unsaved(std::make_shared<Batch>()) {
    FrameLoop::Get().During(Phase::Reports).Connect(this, &CloudTree::NotifyFollowers);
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
    if (file) return;
    auto opened = std::make_shared<File>(location);
    root = opened->Load();
    file = std::move(opened);
    wasDamaged = file->IsDamaged();
    if (wasDamaged) {
        ++writes;
        saving = Save();
    }
    for (const std::shared_ptr<Follower>& follower : followers) MarkDue(follower);
}

void CloudTree::Write(const Path& path, value content) {
    const std::string name = Encode(path);
    if (path.empty() || !file) {
        spdlog::error("Cannot write \"{}\" to the cloud tree: {}", name,
                      file ? "the path is empty" : "its file isn't open");
        return;
    }
    std::optional<std::string> text;
    if (!content.is_null()) text = boost::json::serialize(content);
    const value* const old = JsonTree::Find(root, path);
    if (old ? text == boost::json::serialize(*old) : !text) return;

    const auto valueAt = [this](const Path& at) {
        const value* const found = JsonTree::Find(root, at);
        return found ? *found : value();
    };
    const bool isWatched = Changed.HasHandlers();
    const Path changedPath = isWatched ? ChangedPath(root, path) : Path();
    const value before = isWatched ? valueAt(changedPath) : value();

    unsaved->rows.push_back({name, std::move(text), !old});
    JsonTree::Write(root, path, content, !old);
    ++writes;
    for (const std::shared_ptr<Follower>& follower : followers)
        if (DoPathsOverlap(path, follower->path)) MarkDue(follower);
    if (saving.IsDone()) saving = Save();
    if (isWatched) Changed.Raise({changedPath, before, valueAt(changedPath)});
}

// After damage, returns the whole tree for a new file.
std::shared_ptr<CloudTree::Batch> CloudTree::TakeUnsaved() {
    std::shared_ptr<Batch> taken = std::exchange(unsaved, std::make_shared<Batch>());
    if (file->IsDamaged()) {
        *taken = {.isWhole = true};
        constexpr int maxDepth = 5;  // the depth of a player's single values, so that later damage costs little
        AddRows(root, "", 0, maxDepth, taken->rows);
    }
    taken->upTo = writes;
    return taken;
}

void CloudTree::AddRows(const value& node, const std::string& path, int depth, int maxDepth, std::vector<Row>& rows) {
    const object* const children = node.if_object();
    if (depth == maxDepth || !children || (children->empty() && depth > 0)) {
        rows.push_back({path, boost::json::serialize(node), true});
        return;
    }
    for (const auto& [key, child] : *children)
        AddRows(child, path + EncodeUrlPart(key) + "/", depth + 1, maxDepth, rows);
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
        if (!beingSaved || file->IsDamaged()) beingSaved = TakeUnsaved();
        const std::shared_ptr<Batch> batch = beingSaved;
        try {
            co_await RunJob<bool>([to = file, batch] {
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
        if (++failures == 2) SavingFails.Raise();  // a single failure may be temporary
        retryAt = FrameLoop::Get().RealTime() + std::min(std::ldexp(0.5, failures), 60.0);
        co_await Until([this] { return FrameLoop::Get().RealTime() >= retryAt; });
    }
}

Task<> CloudTree::Saved() {
    co_await Until([this, upTo = writes] { return savedWrites >= upTo; });
}

Task<bool> CloudTree::TrySave() {
    retryAt = 0;
    const std::uint64_t upTo = writes;
    const std::uint64_t before = failedSaves;
    co_await Until([this, upTo, before] { return savedWrites >= upTo || failedSaves > before; });
    co_return savedWrites >= upTo;
}

bool CloudTree::SaveNow() {
    if (!file) return false;
    const bool isWhole = file->IsDamaged();
    try {
        if (beingSaved && !isWhole) file->Write(*beingSaved);
        beingSaved = TakeUnsaved();
        file->Write(*beingSaved);
        beingSaved = nullptr;
        savedWrites = writes;
        return true;
    } catch (const std::exception& error) {
        spdlog::error("The cloud tree is not saved: {}", error.what());
        return !isWhole && file->IsDamaged() && SaveNow();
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

void CloudTree::NotifyFollowers(double) {
    if (!file) return;
    for (const std::shared_ptr<Follower>& follower : std::exchange(due, {})) {
        follower->isDue = false;
        if (!follower->connected) continue;
        try {
            const value* const found = JsonTree::Find(root, follower->path);
            const value content = found ? *found : value();  // the handler may write
            follower->handler(found ? &content : nullptr);
        } catch (const std::exception& error) {
            spdlog::error("A callback for changes to {} failed: {}", Encode(follower->path), error.what());
        }
    }
}

// --- CloudNode -------------------------------------------------------------------------------------------------------

CloudNode CloudNode::Child(std::string_view key) const {
    if (!tree) return {};
    if (key.empty()) {
        spdlog::error("There is no node with an empty key below {}", CloudTree::Encode(path));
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

std::optional<CloudNode::Json> CloudNode::Read() const {
    if (!tree) return std::nullopt;
    tree->Open();
    const Json* const found = JsonTree::Find(tree->root, path);
    return found ? std::optional(*found) : std::nullopt;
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
        const object before = std::exchange(known, now ? JsonTree::ChildrenOf(*now) : object());
        const object children = known;  // a copy, because a handler may end this follower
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
        const object children = now ? JsonTree::ChildrenOf(*now) : object();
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
               return follower->connected && DoPathsOverlap(path, follower->path);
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
