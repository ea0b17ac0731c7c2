#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/memberships.h"

namespace Quenvel {

// A membership as one player can buy it now.
struct SubscriptionPackageInfo {
    MembershipPackage package;
    bool hasTrial = false;  // the introduction holds for this player
    bool isFreeTrial = false;

    const std::string& OfferingKey() const { return package.offering; }
    static SubscriptionPackageInfo For(const MembershipPackage& package, bool wasNeverBought);
};

// What it costs, how it begins and how it goes on, the same way everywhere: "3 days free, then $6.99 a month".
std::string PriceSentence(const SubscriptionPackageInfo& info);
// The same on two lines, for narrow tags: the price, and smaller below it for how long.
std::string PriceInTwoLines(const SubscriptionPackageInfo& info);

// What windows say of a package. The text of its price tells the currency and how the store writes it.
namespace SubscriptionExtension {

// Of an offering the shortest one; none when there is no such offering.
const MembershipPackage* GetPackage(const std::vector<MembershipPackage>& offerings, std::string_view key);

std::string GetIntroPriceText(const SubscriptionPackageInfo& info);    // "3 days free"; empty when it begins at once
std::string GetThenPrice(const MembershipPackage& package);            // "$6.99 a month"
std::string GetIntroLength(const MembershipPackage& package);          // "3 days"
std::string GetPeriodLocalizedName(const MembershipPackage& package);  // "3 months"

std::string GetPricePerDay(const MembershipPackage& package);
std::string GetPricePerWeek(const MembershipPackage& package);
int GetWeeksAmount(const MembershipPackage& package);
int GetRewardCountBasedOnPeriod(const MembershipPackage& package, int daily);

}  // namespace SubscriptionExtension

}  // namespace Quenvel
