#pragma once

#include <optional>
#include <string>
#include <vector>

#include "userdata/sections/premium_data.h"
#include "userdata/sections/reward.h"
#include "userdata/sections/shop_data.h"

namespace Quenvel {

// A permanent effect of a purchase.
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

// The benefits of a membership while it lasts, in addition to the access that it gives.
struct MembershipBenefits {
    int diamondsPerDay = 0;  // 0: no change
    int intervalDiamonds = 0;
    int intervalDays = 0;
    std::optional<Vip2TiersBenefits> vip2Tiers;  // set if the order starts the VIP pass with two tiers
    bool isExpensiveVip = false;
};
BOOST_DESCRIBE_STRUCT(MembershipBenefits, (),
                      (diamondsPerDay, intervalDiamonds, intervalDays, vip2Tiers, isExpensiveVip))

// The cheap tier of the VIP pass starts with some days of the luxury tier's benefits.
struct LuxuryDays {
    Vip2TiersBenefits benefits;
    int days = 0;
};
BOOST_DESCRIBE_STRUCT(LuxuryDays, (), (benefits, days))

// Everything that a payment delivers. It is saved before the store is asked, because the same product may be sold with
// different amounts, the game may be killed at any time, and the store may respond days later. Thus the player gets
// exactly what was promised, and only once.
struct Order {
    std::vector<Reward> rewards;
    std::vector<OrderMark> marks;
    std::optional<ShopPackKind> pack;  // set if purchases of this shop pack are counted
    MembershipBenefits lasting;
    std::optional<LuxuryDays> luxury;

    std::string number;  // returned by the store with the payment; empty for memberships and for earlier versions
    bool delivered = false;
    std::string transaction;  // the last delivered payment for this product, by this order or an earlier one
};
BOOST_DESCRIBE_STRUCT(Order, (), (rewards, marks, pack, lasting, luxury, number, delivered, transaction))

}  // namespace Quenvel
