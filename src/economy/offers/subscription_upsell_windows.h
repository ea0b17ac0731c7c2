#pragma once

#include "economy/memberships/subscription_offer_window.h"
#include "ui/widgets/timer_text.h"

// Windows that offer the other membership to players who have just bought one.
namespace Quenvel {

// Base class of these windows. It shows a countdown, and asks for confirmation before it closes.
class SubscriptionUpsell : public SubscriptionOfferWindow {
  public:
    using SubscriptionOfferWindow::SubscriptionOfferWindow;
    void SendOfferClosed() override {
        if (model) model->SendUpsellClosed("Upsell");
    }

  protected:
    void OnCreated() override;
    void OnBackKey() override { AskAndClose(); }
    void StartCountdown(int seconds);

  private:
    void AskAndClose();

    Element<Node> timerHolder{this, "timerHolder"};
    Element<TimerText> timer{this, "timer"};
    Element<Button> askAndCloseButton{this, "askAndCloseButton"};
};

// Offers the VIP pass to players who have bought premium access.
class VipUpsellWindow : public SubscriptionUpsell {
  public:
    VipUpsellWindow() : SubscriptionUpsell("UpsellAfterPremiumAccessWindow") {}
    void SendOfferClosed() override {
        if (model) model->SendUpsellClosed("vip_pass_screen");  // the type that all VIP pass windows use
    }

  private:
    void OnStarted() override;
    void OnChosen(const SubscriptionPackageInfo& info) override;

    Element<Text> pricePerDayLabel{this, "pricePerDayLabel"};
    Element<Text> choicesLabel{this, "choicesLabel"};
    Element<Text> diamondsLabel{this, "diamondsLabel"};
};

// Offers premium access to players who have bought a VIP pass.
class UpsellPremiumSubscription : public SubscriptionUpsell {
  public:
    UpsellPremiumSubscription() : SubscriptionUpsell("UpsellAfterVipPassWindow") {}

  private:
    void OnStarted() override;
    void OnChosen(const SubscriptionPackageInfo&) override;

    Element<Text> rewardPerMonthsLabel{this, "rewardPerMonthsLabel"};
};

}  // namespace Quenvel
