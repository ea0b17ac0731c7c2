#include "economy/memberships/subscription_service.h"

#include "core/config/remote_config_provider.h"
#include "userdata/user_data.h"

namespace Quenvel {

bool SubscriptionService::HasAccess(AccessKind kind) const {
    const UserData* const data = UserData::Find();
    if (!data) return false;
    switch (kind) {
        case AccessKind::PremiumAccess: return data->premiumData.IsAnySubscriber();
        case AccessKind::VipPass: return data->readerData.isPremiumUnlimitedReader;
        case AccessKind::UltimatePass: return data->premiumData.isUltimateSubscriber;
    }
    return false;
}

bool SubscriptionService::RestorePurchases() const {
    if (HasAccess(AccessKind::PremiumAccess)) {
        const auto data = RemoteConfigProvider::GetOrDefault<std::map<std::string, int>>(keys::PremiumSubscriptionData);
        if (const auto hearts = data.find("HeartsPerDay"); hearts != data.end())
            UserData::Get().premiumData.heartPerDay.Set(hearts->second);
        return true;
    }
    return HasAccess(AccessKind::VipPass) || HasAccess(AccessKind::UltimatePass);
}

void SubscriptionService::OpenSubscriptionWindow(SubscriptionPlacement, const std::string&,
                                                 std::function<void()> closed) {
    if (closed) closed();
}

}  // namespace Quenvel
