#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/sync/merge.h"
#include "platform/sync/unsent_changes.h"

namespace Quenvel {

// Payments and one-time rewards that several devices may grant, but that count only once. The device remembers what
// each grant has added to the sums until the server confirms it, and takes that back if another device was faster.
struct Grants {
    const SyncedPlayer& player;
    const UnsentChanges& changes;
    const MergeRules& rules;
    // Payments that were delivered before the device found the player's account, which lacks them. With their `what`.
    std::map<std::string, json::value> unsentDeliveries;

    void Deliver(const std::string& payment, json::value what, const std::function<void()>& give);
    void GrantOnce(const std::string& name, const std::function<void()>& give) const;

    std::vector<std::string> PaymentsUpTo(std::int64_t change) const;
    void Confirm(std::int64_t upTo) const;  // the server has all changes up to this number
    bool IsConfirmed(const std::string& payment) const { return !player.Local("deliveries").Child(payment).Read(); }
    // Whether this device has delivered the payment, or knows from the server that it was delivered.
    bool IsDelivered(const std::string& payment) const;

    // Returns the amounts that don't count because another device has granted them as well, by the path of the sum.
    // `payments` contains the device that delivered each payment. If this device has never had the account's data, none
    // of its grants count, and payments that the account lacks become `unsentDeliveries`.
    std::map<std::string, double> Revoke(const CloudTree::Values& remote, const CloudTree::Values& payments,
                                         bool hasSynced);
    void LoadUnsentDeliveries();
};

}  // namespace Quenvel
