#include "economy/memberships/cross_sale_service.h"

#include "analytics/screen_path.h"
#include "core/config/remote_keys.h"
#include "core/time/game_time_service.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// An end that is too far in the future was stored while the clock was wrong.
bool IsCoolingDown(DateTime end, int cooldownMinutes) {
    const double left = end.SecondsSince(GameTimeService::Now());
    return left >= 0 && left <= 60.0 * cooldownMinutes + 24 * 3600;
}

}  // namespace

void CrossSaleService::ShowCrossSale(const std::string& productId, int diamondsAmount, Continue continuePurchase,
                                     bool isInShop) {
    const std::optional<CrossSaleJsonData> data = CrossSaleJsonData::Get();
    PremiumData& premium = UserData::Get().premiumData;
    const SubscriptionService& memberships = SubscriptionService::Get();
    if (!data || !memberships.CanOffer(AccessKind::VipPass, keys::EnableHighValueVip2) ||
        memberships.IsPaymentPending() || IsCoolingDown(premium.highValueVip2CooldownEnd, data->MinCooldown))
        return continuePurchase({});
    const auto& offers = isInShop ? data->AfterShopSubscriptionForInApps : data->AfterPpcSubscriptionForInApps;
    const auto offer = offers.find(productId);
    if (offer == offers.end()) return continuePurchase({});
    premium.StartHighValueVip2Cooldown(data->MinCooldown);
    WindowsManager::OpenWindow<CrossSaleVipWindowV2>(
        {.DiamondsFromInApp = diamondsAmount, .SubData = offer->second, .OnClosed = std::move(continuePurchase)},
        GetScreenPath());
}

}  // namespace Quenvel
