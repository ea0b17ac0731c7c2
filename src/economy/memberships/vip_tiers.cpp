#include "economy/memberships/vip_tiers.h"

#include "core/config/remote_config_provider.h"

namespace Quenvel {

std::optional<Vip2TiersData> Vip2TiersData::Get() {
    std::optional<Vip2TiersData> tiers = RemoteConfigProvider::Get<Vip2TiersData>(keys::Vip2TiersData);
    if (tiers)
        for (const Vip2TiersConfigData* const tier : {&tiers->Cheap, &tiers->Lux, &tiers->CheapCrossSale})
            if (tier->OfferingKey.empty()) return std::nullopt;
    return tiers;
}

std::optional<CrossSaleJsonData> CrossSaleJsonData::Get() {
    return RemoteConfigProvider::IsEnabled(keys::EnableHighValueVip2)
               ? RemoteConfigProvider::Get<CrossSaleJsonData>(keys::HighValueVip2Data)
               : std::nullopt;
}

}  // namespace Quenvel
