#pragma once

#include "economy/memberships/subscription_offer_window.h"
#include "ui/widgets/timer_text.h"

// Players who have just become members of one thing are offered the other.
namespace Quenvel {

// Held for the player for some minutes at least, and asked about before it is gone.
class SubscriptionUpsell : public SubscriptionOfferWindow {
  public:
    using SubscriptionOfferWindow::SubscriptionOfferWindow;

  protected:
    void OnCreated() override;
    void OnBackKey() override { AskAndClose(); }
    void HoldFor(int seconds);

  private:
    void AskAndClose();

    Element<Node> timerHolder{this, "timerHolder"};
    Element<TimerText> timer{this, "timer"};
    Element<Button> askAndCloseButton{this, "askAndCloseButton"};
};

// The season ticket, for players who have joined the club.
class VipUpsellWindow : public SubscriptionUpsell {
  public:
    VipUpsellWindow() : SubscriptionUpsell("UpsellAfterPremiumAccessWindow") {}
    void SendOfferClosed() override {
        if (model) model->SendClosed("vip_pass_screen");  // as all windows of the season ticket
    }

  private:
    void OnStarted() override;
    void OnBought() override;

    Element<Text> choicesLabel{this, "choicesLabel"};
    Element<Text> diamondsLabel{this, "diamondsLabel"};
};

// The club, for players who have bought a season ticket.
class UpsellPremiumSubscription : public SubscriptionUpsell {
  public:
    UpsellPremiumSubscription() : SubscriptionUpsell("UpsellAfterVipPassWindow") {}

  private:
    void OnStarted() override;

    Element<Text> rewardPerMonthsLabel{this, "rewardPerMonthsLabel"};
};

}  // namespace Quenvel
