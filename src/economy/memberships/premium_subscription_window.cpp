#include "economy/memberships/premium_subscription_window.h"

#include "economy/memberships/premium_sub_carousel.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

const std::string& PremiumSubscriptionDataJson::GetSubKey() const {
    return UserData::Get().purchasingData.madePurchase ? PayingProductID : NonPayingProductID;
}

void PremiumSubscriptionWindow::HandleParameters() {
    Offer({.type = "premium_access_screen"},
          {{parameters.GetSubKey(), {.lasting = {.diamondsPerDay = parameters.HeartsPerDay}}}});
    PremiumSubCarouselDataHub::OnPremiumSubShown();
}

}  // namespace Quenvel
