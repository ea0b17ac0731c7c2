#pragma once

#include <map>
#include <optional>
#include <string>

#include "userdata/sections/premium_data.h"

// The configuration of the VIP pass.
namespace Quenvel {

struct Vip2TiersConfigData {
    std::string OfferingKey;
    Quenvel::Vip2TiersBenefits Vip2TiersBenefits;
};
BOOST_DESCRIBE_STRUCT(Vip2TiersConfigData, (), (OfferingKey, Vip2TiersBenefits))

struct Vip2TiersData {
    Vip2TiersConfigData Cheap;
    Vip2TiersConfigData Lux;
    Vip2TiersConfigData CheapCrossSale;  // a better deal for players who select the cheap tier

    static std::optional<Vip2TiersData> Get();  // nullopt unless all three tiers are configured
};
BOOST_DESCRIBE_STRUCT(Vip2TiersData, (), (Cheap, Lux, CheapCrossSale))

struct CrossSaleSubForInAppData {
    std::string SubscriptionId;
    bool IsTrial = false;
};
BOOST_DESCRIBE_STRUCT(CrossSaleSubForInAppData, (), (SubscriptionId, IsTrial))

// Promotions of the luxury tier: a lower price after some views, temporary luxury benefits for players with the cheap
// tier, and the VIP pass as an alternative to packs of diamonds.
struct CrossSaleJsonData {
    std::map<std::string, CrossSaleSubForInAppData> AfterPpcSubscriptionForInApps;  // by the product ID of the pack
    std::map<std::string, CrossSaleSubForInAppData> AfterShopSubscriptionForInApps;
    int MinCooldown = 0;  // minutes
    std::string ReplacedLuxOfferingKey;
    int ShowReplacedLuxAfterShows = 0;
    int LuxDiscountPercentage = 0;
    int LuxBenefitsForCheapOfferDays = 0;

    static std::optional<CrossSaleJsonData> Get();  // nullopt if the feature is disabled
};
BOOST_DESCRIBE_STRUCT(CrossSaleJsonData, (),
                      (AfterPpcSubscriptionForInApps, AfterShopSubscriptionForInApps, MinCooldown,
                       ReplacedLuxOfferingKey, ShowReplacedLuxAfterShows, LuxDiscountPercentage,
                       LuxBenefitsForCheapOfferDays))

struct ExpensiveVipConfig {
    int FreeChoicesPerDay = 0;
    std::string OfferingKey;
    std::string OldPriceProductId;  // another offering of the same membership, whose price is struck out
};
BOOST_DESCRIBE_STRUCT(ExpensiveVipConfig, (), (FreeChoicesPerDay, OfferingKey, OldPriceProductId))

}  // namespace Quenvel
