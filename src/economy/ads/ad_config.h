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
    std::string key;  // of a variant; usually empty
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
    int minutesForNextFreeAd = 0;  // after one that was watched for diamonds
    AdUnitConfigList adUnitsList;  // as remote configuration has it
    AdUnitConfigList adUnitsListBid;

    // Empty: there is none.
    std::string FindAdUnitId(OperationSystem system, AdType type, std::string_view key) const;
    // Some public addresses have a unit of their own.
    std::string GetAdUnitIdForDevice(AdType type) const;
};
BOOST_DESCRIBE_STRUCT(AdConfig, (), (sdkKey, freeAdRewardAmount, minutesForNextFreeAd, adUnitsList, adUnitsListBid))

}  // namespace Quenvel
