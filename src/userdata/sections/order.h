#pragma once

#include <optional>
#include <string>
#include <vector>

#include "userdata/sections/premium_data.h"
#include "userdata/sections/reward.h"
#include "userdata/sections/shop_data.h"

namespace Quenvel {

// Something that a purchase does once for all.
enum class OrderMark {
    X2DiamondsBonusUsed,
    X2TicketsBonusUsed,
    RetentionOfferBought,
    LifetimeBlockscreenRemoved,
    SubscriptionWithChoicesBought,
    TreePacksSubscriptionBought,
    TreePacksUltimateSubscriptionBought
};
BOOST_DESCRIBE_ENUM(OrderMark, X2DiamondsBonusUsed, X2TicketsBonusUsed, RetentionOfferBought,
                    LifetimeBlockscreenRemoved, SubscriptionWithChoicesBought, TreePacksSubscriptionBought,
                    TreePacksUltimateSubscriptionBought)

// What a membership brings for as long as it lasts, besides its access.
struct MembershipBenefits {
    int diamondsPerDay = 0;  // 0: not its business
    int intervalDiamonds = 0;
    int intervalDays = 0;
    std::optional<Vip2TiersBenefits> vip2Tiers;  // the two-tier VIP begins
    bool isExpensiveVip = false;
};
BOOST_DESCRIBE_STRUCT(MembershipBenefits, (),
                      (diamondsPerDay, intervalDiamonds, intervalDays, vip2Tiers, isExpensiveVip))

// The cheap tier of the VIP begins with some days of the luxury one.
struct LuxuryDays {
    Vip2TiersBenefits benefits;
    int days = 0;
};
BOOST_DESCRIBE_STRUCT(LuxuryDays, (), (benefits, days))

// All that a payment brings, written down before the store is asked. One product may be sold with several amounts, the
// game may end at any moment, and an answer may come days later: what was promised comes, and comes once.
struct Order {
    std::vector<Reward> rewards;
    std::vector<OrderMark> marks;
    std::optional<ShopPackKind> pack;  // an offer of the shop that is counted
    MembershipBenefits lasting;
    std::optional<LuxuryDays> luxury;

    std::string number;  // the store gives it back with the payment; empty: a membership's, or an earlier version's
    bool delivered = false;
    std::string transaction;  // the last payment for this product that was delivered, by this order or an earlier one
};
BOOST_DESCRIBE_STRUCT(Order, (), (rewards, marks, pack, lasting, luxury, number, delivered, transaction))

}  // namespace Quenvel
