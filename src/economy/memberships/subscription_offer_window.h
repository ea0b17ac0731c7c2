#pragma once

#include "economy/memberships/selling_window.h"
#include "engine/view/toggle.h"

namespace Quenvel {

// Sells one membership, or a choice of them. A subclass says what is on offer and adds what only it shows:
//     void PremiumSubscriptionWindow::HandleParameters() {
//         Offer({.type = "premium_access_screen"}, {{parameters.GetSubKey(), ClubOrder()}});
//     }
// Its layout has the piece `Terms`, without which no membership is sold: the price, how it renews and how it ends. With
// two plans it may have a switch between them.
class SubscriptionOfferWindow : public SellingWindow {
  public:
    using SellingWindow::SellingWindow;

  protected:
    struct Plan {
        std::string offeringKey;
        Order brings;
    };
    // What premium access brings, whichever window sells it.
    static Order ClubOrder();

    // The first one is chosen; others may be missing. Screen, place and id of the report fill themselves in.
    void Offer(events::PaidOffer report, std::vector<Plan> offered);
    const SubscriptionPackageInfo* InfoOf(std::size_t plan) const;  // none: it can't be bought now

    // Reported anew each time: other texts, another price.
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
    std::size_t chosen = 0;
};

}  // namespace Quenvel
