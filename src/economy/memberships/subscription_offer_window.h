#pragma once

#include "economy/memberships/selling_window.h"
#include "engine/view/toggle.h"

namespace Quenvel {

// Base class of windows that sell one membership, or let the player select one of several. Subclasses define the offer
// and add their own content:
//     void PremiumSubscriptionWindow::HandleParameters() {
//         Offer({.type = "premium_access_screen"}, {{parameters.GetSubKey(), PremiumAccessOrder()}});
//     }
// The layout must contain `Terms`, which explains the price, the renewal and the cancellation. With two plans, it may
// have a switch between them.
class SubscriptionOfferWindow : public SellingWindow {
  public:
    using SellingWindow::SellingWindow;

  protected:
    struct Plan {
        std::string offeringKey;
        Order order;
    };
    // The benefits of premium access, which are the same in all windows.
    static Order PremiumAccessOrder();

    // Selects the first plan. The others may be unavailable. Fills in the screen and the ID of `report`, and the place
    // unless it is set.
    void Offer(events::PaidOffer report, std::vector<Plan> offeredPlans);
    const SubscriptionPackageInfo* InfoOf(std::size_t plan) const;  // nullptr if the plan can't be bought now

    // Selects a plan. Analytics report each selection, because the texts and the price change.
    void Choose(std::size_t plan);
    virtual void OnChosen(const SubscriptionPackageInfo&) {}

    Element<Text> priceLabel{this, "priceLabel"};
    Element<Button> buyButton{this, "buyButton"};
    Element<Text> buyButtonLabel{this, "buyButtonLabel"};
    Element<Text> heartsPerMonthText{this, "heartsPerMonthText", Optional};
    Element<Node> freeTrialIncludedBadge{this, "freeTrialIncludedBadge", Optional};
    Element<Toggle> switcher{this, "switcher", Optional};  // between the first plan and the second one
    Element<Text> freeTrialLabel{this, "freeTrialLabel", Optional};

  private:
    bool ShowOffer(bool isComplete) override;

    std::vector<Plan> plans;
    std::size_t selected = 0;
};

}  // namespace Quenvel
