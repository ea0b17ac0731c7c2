#include "economy/offers/upsells.h"

#include "core/config/remote_config_provider.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/text/strings.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

std::string UpsellData::JsonKey(std::string_view member) { return Capitalised(member); }

UpsellData UpsellData::Load() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableUpsell)) return {};
    return RemoteConfigProvider::GetOrDefault<UpsellData>(keys::UpsellData);
}

// An upsell that hasn't been shown yet is shown once, whatever the limit.
bool Upsells::TryStart(UpsellPlace place, const GameProduct& bought) {
    const UpsellData data = UpsellData::Load();
    const bool isShop = place == UpsellPlace::Shop;
    if (!std::ranges::all_of(bought.rewards, [](const Reward& reward) { return IsCurrency(reward.type); }))
        return false;
    if (place == UpsellPlace::None || !(isShop ? data.enableShopUpsell : data.enablePPCUpsell)) return false;
    OffersData& offers = UserData::Get().offerData;
    auto& counts = isShop ? offers.upsellShopShown : offers.upsellPPCShown;
    const int* const shown = counts.Find(bought.analyticsName);
    if (shown && *shown >= (isShop ? data.showUpsellInShopTimes : data.showUpsellInPPCTimes)) return false;
    counts.Add(bought.analyticsName, 1);
    return true;
}

bool Upsells::IsOtherMembershipOffered(AccessKind joined) {
    const UpsellData data = UpsellData::Load();
    const SubscriptionService& memberships = SubscriptionService::Get();
    switch (joined) {
        case AccessKind::PremiumAccess:
            return data.enableUpsellAfterPremium && !memberships.HasAccess(AccessKind::VipPass);
        case AccessKind::VipPass: return data.enableUpsellAfterVip && !memberships.HasAccess(AccessKind::PremiumAccess);
        default: return false;
    }
}

}  // namespace Quenvel
