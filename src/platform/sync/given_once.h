#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/sync/joining.h"
#include "platform/sync/unsent_notes.h"

namespace Quenvel {

// What comes once, though several phones may give it: payments and presents. The phone remembers what each has added to
// the sums until the server has it, and takes that back where another one was faster.
struct GivenOnce {
    const SyncedPlayer& player;
    const UnsentNotes& notes;
    const SharedValues& values;
    std::map<std::string, json::value> owed;  // by payment, as `Deliver` was told

    void Deliver(const std::string& payment, json::value what, const std::function<void()>& give);
    void GivePresent(const std::string& name, const std::function<void()>& give) const;

    std::vector<std::string> PaymentsIn(std::int64_t upTo) const;  // among what was noted until then
    void Confirm(std::int64_t upTo) const;                         // the server has that
    bool IsConfirmed(const std::string& payment) const {
        return !player.Own("deliveries").Child(payment).Read().Take();
    }

    // Yields by path what doesn't count, as another phone has given it, too. `payments` tells which one has. An account
    // that this phone meets for the first time has nothing of what was given here: what was paid is owed to it.
    std::map<std::string, double> TakeBack(const CloudTree::Values& there, const CloudTree::Values& payments,
                                           bool haveMet);
    void LookWhatIsOwed();
};

}  // namespace Quenvel
