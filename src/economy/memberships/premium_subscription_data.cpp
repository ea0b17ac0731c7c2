#include "economy/memberships/premium_subscription_data.h"

#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

const std::string& PremiumSubscriptionDataJson::GetSubKey() const {
    return UserData::Get().purchasingData.madePurchase ? PayingProductID : NonPayingProductID;
}

}  // namespace Quenvel
