#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/memberships.h"

namespace Quenvel {

// A membership and its terms for the current player.
struct SubscriptionPackageInfo {
    MembershipPackage package;
    bool hasTrial = false;  // the player gets the introductory price
    bool isFreeTrial = false;

    const std::string& OfferingKey() const { return package.offering; }
    static SubscriptionPackageInfo For(const MembershipPackage& package, bool wasNeverBought);
};

// Describes the introductory and the regular price, in the same words everywhere: "3 days free, then $6.99 a month".
std::string PriceSentence(const SubscriptionPackageInfo& info);
// The same in two lines, for narrow labels: the price, and the period in smaller letters below it.
std::string PriceInTwoLines(const SubscriptionPackageInfo& info);

// Texts and numbers about a package. New price texts copy the currency and the format of the package's price text.
namespace SubscriptionExtension {

// Returns the package with the shortest period in the offering, or nullptr if there is no such offering.
const MembershipPackage* GetPackage(const std::vector<MembershipPackage>& offerings, std::string_view key);

// "3 days free"; empty without an introductory price.
std::string GetIntroPriceText(const SubscriptionPackageInfo& info);
std::string GetThenPrice(const MembershipPackage& package);            // "$6.99 a month"
std::string GetIntroLength(const MembershipPackage& package);          // "3 days"
std::string GetPeriodLocalizedName(const MembershipPackage& package);  // "3 months"

std::string GetPricePerDay(const MembershipPackage& package);
int GetWeeksAmount(const MembershipPackage& package);
int GetRewardCountBasedOnPeriod(const MembershipPackage& package, int daily);

}  // namespace SubscriptionExtension

}  // namespace Quenvel
