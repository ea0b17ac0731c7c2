#include "platform/sync/merge.h"

namespace Quenvel {

namespace {

// Returns an empty text if there is no such value.
const std::string& TextOf(const CloudTree::Values& copy, const std::string& path) {
    static const std::string none;
    const auto found = copy.find(path);
    return found == copy.end() ? none : found->second;
}

// Sends either all values of a story or none of them.
void ChooseStories(const MergeRules::Stories& stories, PlayerCopies& copies) {
    std::set<std::string> changed;
    for (const auto& [path, isNew] : copies.unsent)
        if (path.starts_with(stories.prefix)) changed.insert(path.substr(0, path.find('/', stories.prefix.size()) + 1));
    for (const std::string& story : changed) {
        std::vector<std::string> changedHere, changedThere;
        for (const std::string& name : stories.values) {
            const std::string path = story + name + "/";
            const std::string &local = TextOf(copies.local, path), &remote = TextOf(copies.remote, path);
            if (local.empty() && remote.empty()) continue;
            if (copies.unsent.contains(path))
                changedHere.push_back(path);
            else if (local != remote)
                changedThere.push_back(path);
        }
        if (changedHere.empty() || changedThere.empty()) continue;
        const auto progressOf = [&](const CloudTree::Values& copy) {
            std::vector<double> numbers;
            for (const std::string& name : stories.progress)
                numbers.push_back(NumberIn(ReadText(TextOf(copy, story + name + "/"))));
            return numbers;
        };
        if (progressOf(copies.local) >= progressOf(copies.remote))
            for (const std::string& path : changedThere) copies.unsent[path] = !copies.remote.contains(path);
        else
            for (const std::string& path : changedHere) copies.unsent.erase(path);
    }
}

// Drops local changes to sums whose period has already ended on the server.
void EndPeriods(const MergeRules& rules, PlayerCopies& copies) {
    for (const auto& [path, sum] : rules.sums) {
        const std::string& remote = TextOf(copies.remote, sum.period);
        const bool hasEnded = !remote.empty() && remote != TextOf(copies.local, sum.period);
        if (hasEnded && !copies.unsent.contains(sum.period)) copies.unsent.erase(path);
    }
}

// Values with the same first four keys are merged as one when a phone finds its account: a book, or a value of a
// section.
std::string_view GroupOf(std::string_view path) {
    std::size_t end = 0;
    for (int depth = 0; depth < 4 && end < path.size(); ++depth) end = path.find('/', end) + 1;
    return path.substr(0, end);
}

// The account's data wins; this phone adds only what is missing there.
void AddMissingGroups(PlayerCopies& copies, LocalChanges& changes) {
    std::set<std::string_view> groups;
    for (const auto& [path, text] : copies.remote) groups.insert(GroupOf(path));
    for (const auto& [path, text] : copies.local) {
        if (groups.contains(GroupOf(path))) continue;
        copies.unsent[path] = true;
        if (const auto revoked = copies.revoked.find(path); revoked != copies.revoked.end())
            changes.emplace_back(path, ToNumber(std::max(NumberIn(ReadText(text)) - revoked->second, 0.)));
    }
}

// Merges a value that was changed on both sides.
json::value MergeValue(const MergeRules& rules, const PlayerCopies& copies, const std::string& path,
                       const json::value& local, const json::value& remote) {
    const auto merge =
        std::ranges::find_if(rules.functions, [&](const auto& one) { return path.ends_with(one.first); });
    if (merge != rules.functions.end()) return merge->second(local, remote);
    const auto sum = rules.sums.find(path);
    if (sum == rules.sums.end()) return local;

    const bool isNewPeriod = copies.unsent.contains(sum->second.period);
    const json::value* const base = isNewPeriod ? nullptr : copies.sums.if_contains(path);
    const bool isBaseKnown = base || isNewPeriod || copies.unsent.at(path);  // new sums start from 0
    if (!isBaseKnown) return local;
    const auto revoked = copies.revoked.find(path);
    const json::value own = revoked == copies.revoked.end() ? local : ToNumber(NumberIn(local) - revoked->second);
    return MergeSums(base ? *base : nullptr, own, remote, sum->second.members).value_or(local);
}

}  // namespace

LocalChanges MergeCopies(const MergeRules& rules, PlayerCopies& copies) {
    LocalChanges changes;
    ChooseStories(rules.stories, copies);
    EndPeriods(rules, copies);
    if (!copies.hasSynced) AddMissingGroups(copies, changes);

    for (const auto& [path, text] : copies.local)
        if (!copies.remote.contains(path) && !copies.unsent.contains(path)) changes.emplace_back(path, nullptr);
    for (const auto& [path, text] : copies.remote) {
        const std::string& local = TextOf(copies.local, path);
        const bool isSum = rules.sums.contains(path);
        if (local == text && !isSum) continue;
        const json::value remote = ReadText(text);
        if (remote.is_null()) {
            spdlog::error("A value of the server cannot be read");
            continue;
        }
        if (!copies.unsent.contains(path))
            changes.emplace_back(path, remote);
        else if (!local.empty())
            changes.emplace_back(path, MergeValue(rules, copies, path, ReadText(local), remote));
        if (isSum) copies.sums[path] = remote;
    }
    return changes;
}

}  // namespace Quenvel
