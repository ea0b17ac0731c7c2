#include "economy/memberships/premium_subscription_window.h"

#include "economy/memberships/premium_sub_carousel.h"

namespace Quenvel {

void PremiumSubscriptionWindow::HandleParameters() {
    Offer({.type = "premium_access_screen", .place = source},
          {{parameters.GetSubKey(), {.lasting = {.diamondsPerDay = parameters.HeartsPerDay}}}});
    PremiumSubCarouselDataHub::OnPremiumSubShown();
}

}  // namespace Quenvel
