#pragma once

#include <string>

#include "economy/memberships/subscription_service.h"
#include "economy/rewards/products.h"

namespace Quenvel {

// What follows a purchase, once or a few times for each product, under the key `UpsellData`.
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
    // All off without the switch.
    static UpsellData Load();
};
BOOST_DESCRIBE_STRUCT(UpsellData, (),
                      (vipSubscriptionId, vipChoicesCount, vipSubscriptionTimerSec, premiumSubscriptionId,
                       premiumSubscriptionTimerSec, showUpsellInShopTimes, showUpsellInPPCTimes,
                       enableUpsellAfterPremium, enableUpsellAfterVip, enableShopUpsell, enablePPCUpsell))

namespace Upsells {

// Whether something better is offered now to a player who has bought this there. Then it counts as shown.
bool Take(UpsellPlace place, const GameProduct& bought);
// Whether a player who has just become a member of this is offered the other.
bool IsOtherOffered(AccessKind joined);

}  // namespace Upsells
}  // namespace Quenvel
