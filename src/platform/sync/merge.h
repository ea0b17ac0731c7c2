#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/text/json.h"
#include "platform/cloud_tree.h"
#include "platform/sync/sums.h"

namespace Quenvel {

// How to merge values that two phones have changed. Without a rule, the last write wins.
struct MergeRules {
    // Sums by path. Changes of both phones are added up.
    struct Sum {
        CountedMembers members;  // the numbers to add up if the value is a record
        std::string period;      // the path of a value that changes when the sum starts again; empty if it never does
    };
    std::map<std::string, Sum, std::less<>> sums;
    // Functions that merge a value, by the end of its path. For values whose changes are never undone.
    using MergeValue = json::value (*)(const json::value& local, const json::value& remote);
    std::map<std::string, MergeValue> functions;
    // Stories consist of values that only make sense together. The copy that has been read further wins.
    struct Stories {
        std::string prefix;                 // of their paths; the names of the story and the value follow
        std::set<std::string> values;       // that belong together
        std::vector<std::string> progress;  // the numbers to compare, the most significant first
    };
    Stories stories;
};

// A player's data on this phone and on the server, by path.
struct PlayerCopies {
    CloudTree::Values local, remote;
    bool hasSynced = true;                            // false: this phone has never had the account's data, which wins
    std::map<std::string, bool, std::less<>> unsent;  // changed here since the last sync; true if new to the server
    json::object sums;                                // as of the last sync
    std::map<std::string, double> revoked;            // amounts in local sums that don't count, see `Grants`
};

// Returns the changes to make on this phone; null removes a value. Updates `unsent` to what must still be sent, and
// `sums` to what the server has.
using LocalChanges = std::vector<std::pair<std::string, json::value>>;
LocalChanges MergeCopies(const MergeRules& rules, PlayerCopies& copies);

}  // namespace Quenvel
