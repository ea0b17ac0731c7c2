#pragma once

#include "economy/memberships/offers_window_model.h"
#include "engine/view/toggle.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A window that sells memberships. It closes once one is bought, and by itself when nothing can be sold. A subclass
// says what is on offer and adds what only it shows:
//     void PremiumSubscriptionWindow::HandleParameters() {
//         Offer({.type = "premium_access_screen"}, {{parameters.GetSubKey(), ClubOrder()}});
//     }
// Its layout has the piece `Terms`, without which no membership is sold: the price, how it renews and how it ends. With
// two plans it may have a switch between them.
class SubscriptionOfferWindow : public DefaultAnimatedWindow, public IOfferWindow {
  public:
    using DefaultAnimatedWindow::DefaultAnimatedWindow;

    void Close() override;
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override {
        if (model) model->SendClosed();
    }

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

    void Buy();
    virtual void OnBought() { Close(); }

    std::optional<OffersWindowModel> model;

    Element<Text> priceLabel{this, "priceLabel"};
    Element<Button> buyButton{this, "buyButton"};
    Element<Text> buyButtonLabel{this, "buyButtonLabel"};
    Element<Text> heartsPerMonthText{this, "heartsPerMonthText", Optional};
    Element<Node> freeTrialIncludedBadge{this, "freeTrialIncludedBadge", Optional};
    Element<Toggle> switcher{this, "switcher", Optional};  // between the first plan and the second one
    Element<Text> freeTrialLabel{this, "freeTrialLabel", Optional};

  private:
    Task<> Load();

    std::vector<Plan> plans;
    std::size_t chosen = 0;
    bool purchaseMade = false;
    bool isClosing = false;
};

}  // namespace Quenvel
