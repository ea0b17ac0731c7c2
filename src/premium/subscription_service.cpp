#include "premium/subscription_service.h"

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

void SubscriptionService::OpenSubscriptionWindow(SubscriptionPlacement, const std::string&,
                                                 std::function<void()> closed) {
    if (closed) closed();
}

}  // namespace Quenvel
