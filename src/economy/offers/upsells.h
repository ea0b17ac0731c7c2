#pragma once

#include <string>

#include "economy/memberships/subscription_service.h"
#include "economy/rewards/products.h"

namespace Quenvel {

// Offers that follow a purchase, a limited number of times for each product. The value of the remote key `UpsellData`.
struct UpsellData {
    std::string vipSubscriptionId;
    int vipChoicesCount = 0;
    int vipSubscriptionTimerSec = 0;
    std::string premiumSubscriptionId;
    int premiumSubscriptionTimerSec = 0;
    int showUpsellInShopTimes = 0;
    int showUpsellInPPCTimes = 0;
    bool enableUpsellAfterPremium = false;
    bool enableUpsellAfterVip = false;
    bool enableShopUpsell = false;
    bool enablePPCUpsell = false;

    static std::string JsonKey(std::string_view member);
    // Everything is disabled unless the remote key `EnableUpsell` is set.
    static UpsellData Load();
};
BOOST_DESCRIBE_STRUCT(UpsellData, (),
                      (vipSubscriptionId, vipChoicesCount, vipSubscriptionTimerSec, premiumSubscriptionId,
                       premiumSubscriptionTimerSec, showUpsellInShopTimes, showUpsellInPPCTimes,
                       enableUpsellAfterPremium, enableUpsellAfterVip, enableShopUpsell, enablePPCUpsell))

namespace Upsells {

// Returns whether an upsell may follow this purchase. If so, counts it as shown.
bool TryStart(UpsellPlace place, const GameProduct& bought);
// Whether a player who has just bought this membership is offered the other one.
bool IsOtherMembershipOffered(AccessKind joined);

}  // namespace Upsells
}  // namespace Quenvel
