#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/text/json.h"
#include "platform/cloud_tree.h"
#include "platform/sync/sums.h"

namespace Quenvel {

// How to merge values that two devices have changed. Without a rule, the last write wins.
struct MergeRules {
    // Sums by path. Changes of both devices are added up.
    struct Sum {
        CountedMembers members;  // the numbers to add up if the value is a record
        std::string period;      // the path of a value that changes when the sum starts again; empty if it never does
    };
    std::map<std::string, Sum, std::less<>> sums;
    // Other values that start again on a new day, such as daily limits, with the path of a date on that day.
    std::map<std::string, std::string, std::less<>> periods;
    // Functions that merge a value, by the end of its path. For values whose changes are never undone.
    using MergeValue = json::value (*)(const json::value& local, const json::value& remote);
    std::map<std::string, MergeValue> functions;
    // Maps that keep both entries if two devices have written the same one, by path. The function returns the key under
    // which the server's entry is kept, or an empty text if it isn't needed.
    using KeyOfOther = std::string (*)(const json::value& local, const json::value& remote);
    std::map<std::string, KeyOfOther, std::less<>> keepBoth;
    // Units are values that only make sense together, such as those of a story. The copy with more progress wins.
    struct Units {
        std::string prefix;                 // of their paths; the names of the unit and the value follow
        std::set<std::string> values;       // that belong together
        std::vector<std::string> progress;  // the numbers to compare, the most significant first
    };
    std::vector<Units> units;

    bool NeedsBase(std::string_view path) const;  // whether merging compares the value with that of the last sync
};

// A player's data on this device and on the server, by path.
struct PlayerCopies {
    CloudTree::Values local, remote;
    bool hasSynced = true;                            // false: this device has never had the account's data, which wins
    std::map<std::string, bool, std::less<>> unsent;  // changed here since the last sync; true if new to the server
    json::object bases;                               // values as of the last sync, see `MergeRules::NeedsBase`
    std::map<std::string, double> revoked;            // amounts in local sums that don't count, see `Grants`
};

// Returns the changes to make on this device; null removes a value. Updates `unsent` to what must still be sent, and
// `bases` to what the server has.
using LocalChanges = std::vector<std::pair<std::string, json::value>>;
LocalChanges MergeCopies(const MergeRules& rules, PlayerCopies& copies);

}  // namespace Quenvel
