#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/text/json.h"
#include "platform/cloud_tree.h"
#include "platform/sync/sums.h"

namespace Quenvel {

// What the game says of values that several phones change. Any other is as the last one wrote it.
struct SharedValues {
    // Sums, by their paths: what two phones add and take away at the same time counts on both.
    struct Counting {
        CountedMembers members;  // of records
        std::string period;      // the path of what changes when they begin anew; empty: they never do
    };
    std::map<std::string, Counting, std::less<>> sums;
    // What is never undone, by the ends of its paths: what it comes to where two phones have changed it.
    using Join = json::value (*)(const json::value& here, const json::value& there);
    std::map<std::string, Join> joins;
    // Records whose values mean something only together. Where two phones have changed one, it is as that phone has it
    // that came further.
    struct Stories {
        std::string start;                // of their paths; then come the record and the value
        std::set<std::string> values;     // that belong together
        std::vector<std::string> howFar;  // numbers among them; the first one weighs most
    };
    Stories stories;
};

// The phone's copy of a player's data and the server's, by their paths below the player.
struct TwoCopies {
    CloudTree::Values here, there;
    bool haveMet = true;                              // before; else what the account has holds
    std::map<std::string, bool, std::less<>> unsent;  // what has changed here since; true: the server never had it
    json::object sums;                                // as both had them then
    std::map<std::string, double> takenBack;          // of sums: what was given here and doesn't count
};

// Yields what changes here, null for what goes. Afterwards `unsent` tells what is still to be sent, and `sums` what the
// server has.
using ChangesHere = std::vector<std::pair<std::string, json::value>>;
ChangesHere JoinCopies(const SharedValues& rules, TwoCopies& copies);

}  // namespace Quenvel
