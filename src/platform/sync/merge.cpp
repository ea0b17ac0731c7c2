#include "platform/sync/merge.h"

namespace Quenvel {

namespace {

// Returns an empty text if there is no such value.
const std::string& TextOf(const CloudTree::Values& copy, const std::string& path) {
    static const std::string none;
    const auto found = copy.find(path);
    return found == copy.end() ? none : found->second;
}

// Returns the number in a value, which may also be stored as text.
double ProgressIn(const std::string& text) {
    const json::value value = ParseOrNull(text);
    return NumberIn(value.is_string() ? ParseOrNull(value.get_string()) : value);
}

// Sends either all values of a unit or none of them.
void ChooseUnits(const MergeRules::Units& units, PlayerCopies& copies) {
    std::set<std::string> changed;
    for (const auto& [path, isNew] : copies.unsent)
        if (path.starts_with(units.prefix)) changed.insert(path.substr(0, path.find('/', units.prefix.size()) + 1));
    for (const std::string& unit : changed) {
        std::vector<std::string> changedHere, changedThere;
        for (const std::string& name : units.values) {
            const std::string path = unit + name + "/";
            const std::string &local = TextOf(copies.local, path), &remote = TextOf(copies.remote, path);
            if (local.empty() && remote.empty()) continue;
            if (copies.unsent.contains(path))
                changedHere.push_back(path);
            else if (local != remote)
                changedThere.push_back(path);
        }
        std::vector<double> progressHere, progressThere;
        bool hasProgressThere = false;
        for (const std::string& name : units.progress) {
            const std::string path = unit + name + "/", &remote = TextOf(copies.remote, path);
            progressHere.push_back(ProgressIn(TextOf(copies.local, path)));
            progressThere.push_back(ProgressIn(remote));
            const json::value* const base = copies.bases.if_contains(path);
            hasProgressThere |= base && *base != ParseOrNull(remote);
        }
        if (changedHere.empty() || (changedThere.empty() && !hasProgressThere)) continue;
        if (progressHere >= progressThere)
            for (const std::string& path : changedThere) copies.unsent[path] = !copies.remote.contains(path);
        else
            for (const std::string& path : changedHere) copies.unsent.erase(path);
    }
}

// Returns the day on which a period has started. Two devices start the same period at slightly different times.
std::string_view DayOf(std::string_view period) {
    constexpr std::string_view quotedDay = "\"2026-03-01";
    return period.substr(0, quotedDay.size());
}

// If a new period has started on one side only, the value of that side wins, even if it wasn't changed there. If both
// have started one, sums are taken from the later one.
void ApplyPeriods(const MergeRules& rules, PlayerCopies& copies) {
    const auto apply = [&copies](const std::string& path, const std::string& period) {
        const std::string &local = TextOf(copies.local, period), &remote = TextOf(copies.remote, period);
        if (remote.empty() || remote == local) return;
        if (!copies.unsent.contains(period))
            copies.unsent.erase(path);
        else if (DayOf(local) != DayOf(remote) && TextOf(copies.local, path) != TextOf(copies.remote, path))
            copies.unsent.emplace(path, !copies.remote.contains(path));
    };
    for (const auto& [path, sum] : rules.sums) {
        if (DayOf(TextOf(copies.local, sum.period)) < DayOf(TextOf(copies.remote, sum.period)))
            copies.unsent.erase(sum.period);
        apply(path, sum.period);
    }
    for (const auto& [path, period] : rules.periods)
        if (DayOf(TextOf(copies.local, period)) != DayOf(TextOf(copies.remote, period))) apply(path, period);
}

// Values with the same first four keys are merged as one when a device finds its account: a book, or a value of a
// section.
std::string_view GroupOf(std::string_view path) {
    std::size_t end = 0;
    for (int depth = 0; depth < 4 && end < path.size(); ++depth) end = path.find('/', end) + 1;
    return path.substr(0, end);
}

// The account's data wins; this device adds only what is missing there.
void AddMissingGroups(PlayerCopies& copies, LocalChanges& changes) {
    std::set<std::string_view> groups;
    for (const auto& [path, text] : copies.remote) groups.insert(GroupOf(path));
    for (const auto& [path, text] : copies.local) {
        if (groups.contains(GroupOf(path))) continue;
        copies.unsent[path] = true;
        if (const auto revoked = copies.revoked.find(path); revoked != copies.revoked.end())
            changes.emplace_back(path, ToNumber(std::max(NumberIn(ParseOrNull(text)) - revoked->second, 0.)));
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

    const std::string& period = sum->second.period;
    const bool isNewPeriod = copies.unsent.contains(period);
    if (isNewPeriod && DayOf(TextOf(copies.local, period)) != DayOf(TextOf(copies.remote, period))) return local;
    const json::value* const base = isNewPeriod ? nullptr : copies.bases.if_contains(path);
    const bool isBaseKnown = base || isNewPeriod || copies.unsent.at(path);  // new sums start from 0
    if (!isBaseKnown) return local;
    const auto revoked = copies.revoked.find(path);
    const json::value own = revoked == copies.revoked.end() ? local : ToNumber(NumberIn(local) - revoked->second);
    return MergeSums(base ? *base : nullptr, own, remote, sum->second.members).value_or(local);
}

// Keeps the server's entry of a map, which this device has replaced or removed, under another key.
void KeepOther(const MergeRules& rules, PlayerCopies& copies, LocalChanges& changes, const std::string& path,
               const json::value& remote) {
    const std::string map = path.substr(0, path.rfind('/', path.size() - 2) + 1);
    const auto rule = rules.keepBoth.find(map);
    if (rule == rules.keepBoth.end()) return;
    const std::string key = rule->second(ParseOrNull(TextOf(copies.local, path)), remote);
    const std::string other = map + CloudTree::Encode({key});
    if (key.empty() || copies.local.contains(other) || copies.remote.contains(other)) return;
    changes.emplace_back(other, remote);
    copies.unsent[other] = true;
}

}  // namespace

bool MergeRules::NeedsBase(std::string_view path) const {
    const auto isProgress = [path](const Units& one) {
        const auto isNamed = [path](const std::string& name) { return path.ends_with(name + "/"); };
        return path.starts_with(one.prefix) && std::ranges::any_of(one.progress, isNamed);
    };
    return sums.contains(path) || std::ranges::any_of(units, isProgress);
}

LocalChanges MergeCopies(const MergeRules& rules, PlayerCopies& copies) {
    LocalChanges changes;
    for (const MergeRules::Units& units : rules.units) ChooseUnits(units, copies);
    ApplyPeriods(rules, copies);
    if (!copies.hasSynced) AddMissingGroups(copies, changes);

    for (const auto& [path, text] : copies.local)
        if (!copies.remote.contains(path) && !copies.unsent.contains(path)) changes.emplace_back(path, nullptr);
    for (const auto& [path, text] : copies.remote) {
        const std::string& local = TextOf(copies.local, path);
        const bool needsBase = rules.NeedsBase(path);
        if (local == text && !needsBase) continue;
        const json::value remote = ParseOrNull(text);
        if (remote.is_null()) {
            spdlog::error("A value from the server isn't valid JSON and is ignored");
            continue;
        }
        if (!copies.unsent.contains(path)) {
            changes.emplace_back(path, remote);
        } else {
            KeepOther(rules, copies, changes, path, remote);
            if (!local.empty()) changes.emplace_back(path, MergeValue(rules, copies, path, ParseOrNull(local), remote));
        }
        if (needsBase) copies.bases[path] = remote;
    }
    return changes;
}

}  // namespace Quenvel
