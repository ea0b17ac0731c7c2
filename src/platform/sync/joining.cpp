#include "platform/sync/joining.h"

namespace Quenvel {

namespace {

// Empty: it isn't there.
const std::string& TextOf(const CloudTree::Values& side, const std::string& path) {
    static const std::string none;
    const auto found = side.find(path);
    return found == side.end() ? none : found->second;
}

// What is to be sent of a story is all of it or nothing.
void ChooseStories(const SharedValues::Stories& stories, TwoCopies& copies) {
    std::set<std::string> records;
    for (const auto& [path, isNew] : copies.unsent)
        if (path.starts_with(stories.start)) records.insert(path.substr(0, path.find('/', stories.start.size()) + 1));
    for (const std::string& record : records) {
        std::vector<std::string> ours, theirs;
        for (const std::string& name : stories.values) {
            const std::string path = record + name + "/";
            const std::string &here = TextOf(copies.here, path), &there = TextOf(copies.there, path);
            if (here.empty() && there.empty()) continue;
            if (copies.unsent.contains(path))
                ours.push_back(path);
            else if (here != there)
                theirs.push_back(path);
        }
        if (ours.empty() || theirs.empty()) continue;
        const auto howFar = [&](const CloudTree::Values& side) {
            std::vector<double> numbers;
            for (const std::string& name : stories.howFar)
                numbers.push_back(NumberIn(ReadText(TextOf(side, record + name + "/"))));
            return numbers;
        };
        if (howFar(copies.here) >= howFar(copies.there))
            for (const std::string& path : theirs) copies.unsent[path] = !copies.there.contains(path);
        else
            for (const std::string& path : ours) copies.unsent.erase(path);
    }
}

// What was counted here for a period that has ended there is over.
void EndPeriods(const SharedValues& rules, TwoCopies& copies) {
    for (const auto& [path, counting] : rules.sums) {
        const std::string& there = TextOf(copies.there, counting.period);
        const bool hasBegunThere = !there.empty() && there != TextOf(copies.here, counting.period);
        if (hasBegunThere && !copies.unsent.contains(counting.period)) copies.unsent.erase(path);
    }
}

// What belongs together when a phone brings data to an account that has some: a book, or a value of a section.
std::string_view GroupOf(std::string_view path) {
    std::size_t end = 0;
    for (int depth = 0; depth < 4 && end < path.size(); ++depth) end = path.find('/', end) + 1;
    return path.substr(0, end);
}

// What the account has holds, and the phone adds what is missing there.
void AddWhatIsMissing(TwoCopies& copies, ChangesHere& changes) {
    std::set<std::string_view> groups;
    for (const auto& [path, text] : copies.there) groups.insert(GroupOf(path));
    for (const auto& [path, text] : copies.here) {
        if (groups.contains(GroupOf(path))) continue;
        copies.unsent[path] = true;
        if (const auto sum = copies.takenBack.find(path); sum != copies.takenBack.end())
            changes.emplace_back(path, ToNumber(std::max(NumberIn(ReadText(text)) - sum->second, 0.)));
    }
}

// What it comes to where both have changed it.
json::value JoinBoth(const SharedValues& rules, const TwoCopies& copies, const std::string& path,
                     const json::value& here, const json::value& there) {
    const auto join = std::ranges::find_if(rules.joins, [&](const auto& one) { return path.ends_with(one.first); });
    if (join != rules.joins.end()) return join->second(here, there);
    const auto sum = rules.sums.find(path);
    if (sum == rules.sums.end()) return here;

    const bool isBegunHere = copies.unsent.contains(sum->second.period);
    const json::value* const before = isBegunHere ? nullptr : copies.sums.if_contains(path);
    const bool isKnownWhatWasAdded = before || isBegunHere || copies.unsent.at(path);
    if (!isKnownWhatWasAdded) return here;
    const auto twice = copies.takenBack.find(path);
    const json::value own = twice == copies.takenBack.end() ? here : ToNumber(NumberIn(here) - twice->second);
    return AddUp(before ? *before : nullptr, own, there, sum->second.members).value_or(here);
}

}  // namespace

ChangesHere JoinCopies(const SharedValues& rules, TwoCopies& copies) {
    ChangesHere changes;
    ChooseStories(rules.stories, copies);
    EndPeriods(rules, copies);
    if (!copies.haveMet) AddWhatIsMissing(copies, changes);

    for (const auto& [path, text] : copies.here)
        if (!copies.there.contains(path) && !copies.unsent.contains(path)) changes.emplace_back(path, nullptr);
    for (const auto& [path, text] : copies.there) {
        const std::string& here = TextOf(copies.here, path);
        const bool isSum = rules.sums.contains(path);
        if (here == text && !isSum) continue;
        const json::value there = ReadText(text);
        if (there.is_null()) {
            spdlog::error("A value of the server cannot be read");
            continue;
        }
        if (!copies.unsent.contains(path))
            changes.emplace_back(path, there);
        else if (!here.empty())
            changes.emplace_back(path, JoinBoth(rules, copies, path, ReadText(here), there));
        if (isSum) copies.sums[path] = there;
    }
    return changes;
}

}  // namespace Quenvel
