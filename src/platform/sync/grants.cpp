#include "platform/sync/grants.h"

#include <cmath>

#include "engine/loop/frame_loop.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

// As stored on disk.
struct Grant {
    std::optional<std::int64_t> first;  // the number of its first change; nullopt for an unsent delivery
    std::map<std::string, double> added;
    json::value what;  // for a payment

    bool IsIn(std::int64_t upTo) const { return first && *first <= upTo; }
};
BOOST_DESCRIBE_STRUCT(Grant, (), (first, added, what))
using GrantsByName = std::map<std::string, Grant>;

std::map<std::string, double> ReadSums(const Grants& grants) {
    std::map<std::string, double> sums;
    for (const auto& [path, sum] : grants.rules.sums)
        sums[path] = NumberIn(grants.player.At(path).Read().value_or(nullptr));
    return sums;
}

void GiveAndRecord(const Grants& grants, const CloudNode& record, json::object content,
                   const std::function<void()>& give) {
    content["first"] = grants.changes.LastNumber() + 1;
    std::map<std::string, double> added = ReadSums(grants);
    give();
    for (const auto& [path, sum] : ReadSums(grants)) added[path] = sum - added[path];
    std::erase_if(added, [](const auto& sum) { return sum.second == 0; });
    content["added"] = WriteValue(added);
    record.Write(std::move(content));
}

}  // namespace

void Grants::Deliver(const std::string& payment, json::value what, const std::function<void()>& give) {
    GiveAndRecord(*this, player.Local("deliveries").Child(payment), {{"what", std::move(what)}}, give);
    LoadUnsentDeliveries();
}

// The names of granted rewards are part of the player's data, so that the other devices learn of them.
void Grants::GrantOnce(const std::string& name, const std::function<void()>& give) const {
    constexpr int maxOfflineTime = 14;  // days; then the name is removed
    const int today = FrameLoop::Get().Now().DaysSince(DateTime());
    const CloudNode rewards = player.Data().Child("gifts");
    const auto known = TryFromJson<std::map<std::string, int>>(rewards.Read().value_or(nullptr), "gifts");
    for (const auto& [old, day] : known.value_or(std::map<std::string, int>()))
        if (std::abs(day - today) > maxOfflineTime) rewards.Child(old).Remove();
    // Earned again, by reading a chapter again. The server may still have a name that was removed here.
    const CloudNode unsent = player.Local("unsent").Child(CloudTree::Encode({"gifts", name}));
    if (rewards.Child(name).Read() || unsent.Read()) return give();
    GiveAndRecord(*this, player.Local("gifts").Child(name), {}, [&] {
        rewards.Child(name).Write(today);  // first, so that it is sent no later than the reward itself
        give();
    });
}

std::vector<std::string> Grants::PaymentsUpTo(std::int64_t change) const {
    std::vector<std::string> payments;
    for (const auto& [payment, grant] : player.ReadLocal<GrantsByName>("deliveries"))
        if (grant.IsIn(change)) payments.push_back(payment);
    return payments;
}

bool Grants::IsDelivered(const std::string& payment) const {
    return !IsConfirmed(payment) || player.Local("payments").Child(CloudTree::Encode({payment})).Read();
}

void Grants::Confirm(std::int64_t upTo) const {
    for (const std::string& payment : PaymentsUpTo(upTo))
        player.Local("payments").Child(CloudTree::Encode({payment})).Write(true);
    for (const char* const kind : {"deliveries", "gifts"})
        for (const auto& [name, grant] : player.ReadLocal<GrantsByName>(kind))
            if (grant.IsIn(upTo)) player.Local(kind).Child(name).Remove();
}

std::map<std::string, double> Grants::Revoke(const CloudTree::Values& remote, const CloudTree::Values& payments,
                                             bool hasSynced) {
    for (const auto& [payment, device] : payments) player.Local("payments").Child(payment).Write(true);
    std::map<std::string, double> revoked;
    const auto revoke = [&revoked](const Grant& grant) {
        for (const auto& [path, sum] : grant.added) revoked[path] += sum;
    };
    if (!hasSynced) {
        player.Data().Child("gifts").Remove();
        player.Local("gifts").Remove();
    }
    for (const auto& [name, reward] : player.ReadLocal<GrantsByName>("gifts"))
        if (remote.contains(CloudTree::Encode({"gifts", name}))) {
            revoke(reward);
            player.Local("gifts").Child(name).Remove();
        }
    for (const auto& [payment, grant] : player.ReadLocal<GrantsByName>("deliveries")) {
        const auto device = payments.find(CloudTree::Encode({payment}));
        const bool isDelivered = device != payments.end();
        if (hasSynced && !isDelivered) continue;
        if (!hasSynced || device->second != InstallationId()) revoke(grant);
        player.Local("deliveries")
            .Child(payment)
            .Write(isDelivered ? json::value() : json::object{{"what", grant.what}});
    }
    LoadUnsentDeliveries();
    return revoked;
}

void Grants::LoadUnsentDeliveries() {
    unsentDeliveries.clear();
    for (const auto& [payment, grant] : player.ReadLocal<GrantsByName>("deliveries"))
        if (!grant.first) unsentDeliveries[payment] = grant.what;
}

}  // namespace Quenvel
