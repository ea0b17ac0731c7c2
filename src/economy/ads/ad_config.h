#pragma once

#include "core/game_config.h"
#include "platform/ads_client.h"

namespace Quenvel {

enum class OperationSystem { Other, Android };
BOOST_DESCRIBE_ENUM(OperationSystem, Other, Android)
template <>
inline constexpr bool isWrittenAsNumber<OperationSystem> = true;

struct AdUnitConfig {
    OperationSystem operationSystem = OperationSystem::Other;
    AdType adType = AdType::Rewarded;
    std::string key;  // names a variant of the unit; usually empty
    std::string unitID;

    static std::string JsonKey(std::string_view member) { return "_" + std::string(member); }
};
BOOST_DESCRIBE_STRUCT(AdUnitConfig, (), (operationSystem, adType, key, unitID))

struct AdUnitConfigList {
    std::vector<AdUnitConfig> adUnits;

    static std::string JsonKey(std::string_view member) { return "_" + std::string(member); }
};
BOOST_DESCRIBE_STRUCT(AdUnitConfigList, (), (adUnits))

struct AdConfig {
    static constexpr std::string_view file = "ads.json";
    std::string sdkKey;
    int freeAdRewardAmount = 0;
    int minutesForNextFreeAd = 0;  // cooldown of the ads for diamonds
    AdUnitConfigList adUnitsList;  // replaced by remote configuration
    AdUnitConfigList adUnitsListBid;

    // Returns an empty text if there is no such unit.
    std::string FindAdUnitId(OperationSystem system, AdType type, std::string_view key) const;
    // Players at some public IP addresses get an ad unit of their own.
    std::string GetAdUnitIdForDevice(AdType type) const;
};
BOOST_DESCRIBE_STRUCT(AdConfig, (), (sdkKey, freeAdRewardAmount, minutesForNextFreeAd, adUnitsList, adUnitsListBid))

}  // namespace Quenvel
