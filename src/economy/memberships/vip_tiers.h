#pragma once

#include <map>
#include <optional>
#include <string>

#include "userdata/sections/premium_data.h"

// How the season ticket is sold in two tiers.
namespace Quenvel {

struct Vip2TiersConfigData {
    std::string OfferingKey;
    Quenvel::Vip2TiersBenefits Vip2TiersBenefits;
};
BOOST_DESCRIBE_STRUCT(Vip2TiersConfigData, (), (OfferingKey, Vip2TiersBenefits))

struct Vip2TiersData {
    Vip2TiersConfigData Cheap;
    Vip2TiersConfigData Lux;
    Vip2TiersConfigData CheapCrossSale;  // a better deal for players who chose the cheap one

    static std::optional<Vip2TiersData> Get();  // all three tiers or none
};
BOOST_DESCRIBE_STRUCT(Vip2TiersData, (), (Cheap, Lux, CheapCrossSale))

struct CrossSaleSubForInAppData {
    std::string SubscriptionId;
    bool IsTrial = false;
};
BOOST_DESCRIBE_STRUCT(CrossSaleSubForInAppData, (), (SubscriptionId, IsTrial))

// What makes the luxury tier worth more: a price that falls, days of it for players who take the cheap one, and the
// season ticket in place of a pack of diamonds.
struct CrossSaleJsonData {
    std::map<std::string, CrossSaleSubForInAppData> AfterPpcSubscriptionForInApps;  // by the pack
    std::map<std::string, CrossSaleSubForInAppData> AfterShopSubscriptionForInApps;
    int MinCooldown = 0;  // minutes
    std::string ReplacedLuxOfferingKey;
    int ShowReplacedLuxAfterShows = 0;
    int LuxDiscountPercentage = 0;
    int LuxBenefitsForCheapOfferDays = 0;

    static std::optional<CrossSaleJsonData> Get();  // none: it is switched off
};
BOOST_DESCRIBE_STRUCT(CrossSaleJsonData, (),
                      (AfterPpcSubscriptionForInApps, AfterShopSubscriptionForInApps, MinCooldown,
                       ReplacedLuxOfferingKey, ShowReplacedLuxAfterShows, LuxDiscountPercentage,
                       LuxBenefitsForCheapOfferDays))

struct ExpensiveVipConfig {
    int FreeChoicesPerDay = 0;
    std::string OfferingKey;
    std::string OldPriceProductId;  // another offering of the same, whose price is struck
};
BOOST_DESCRIBE_STRUCT(ExpensiveVipConfig, (), (FreeChoicesPerDay, OfferingKey, OldPriceProductId))

}  // namespace Quenvel
