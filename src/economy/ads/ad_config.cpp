#include "economy/ads/ad_config.h"

#include "core/network/connectivity_service.h"

namespace Quenvel {

std::string AdConfig::FindAdUnitId(OperationSystem system, AdType type, std::string_view key) const {
    for (const AdUnitConfig& unit : adUnitsList.adUnits)
        if (unit.operationSystem == system && unit.adType == type && unit.key == key) return unit.unitID;
    return "";
}

std::string AdConfig::GetAdUnitIdForDevice(AdType type) const {
    if (type == AdType::Rewarded && ConnectivityService::IsListedIpPrefix())
        return FindAdUnitId(OperationSystem::Other, type, "listed");
    return FindAdUnitId(OperationSystem::Android, type, "");
}

}  // namespace Quenvel
