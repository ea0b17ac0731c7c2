#pragma once

#include "economy/memberships/offer_window_params.h"
#include "economy/memberships/subscription_offer_window.h"

namespace Quenvel {

// Tells a member before the free days are over. Filled in by the room that can reach players outside the game.
struct TrialReminder {
    std::function<void()> plan;
};

// Premium access with its free days as a line of stations: what holds today, and from when on it costs.
class ClearPremiumAccessWindow : public SubscriptionOfferWindow, public IParametrizedWindow<OfferWindowParams> {
  public:
    void HandleParameters() override;

  private:
    void OnChosen(const SubscriptionPackageInfo& info) override;
    void OnBought() override;
    void OnClosing() override;
    void RemindMe();

    Element<Node> firstLayout{this, "firstLayout"};
    Element<Node> secondLayout{this, "secondLayout"};
    Element<Node> trialDays{this, "trialDays"};
    Element<Node> benefits{this, "benefits"};
    Element<Node> reminderDay{this, "reminderDay"};
    Element<Text> reminderDayText{this, "reminderDayText"};
    Element<Text> payDayText{this, "payDayText"};
    Element<Text> payDayPrice{this, "payDayPrice"};
    Element<Button> maybeLaterButton{this, "maybeLaterButton"};
    Element<Button> remindMeButton{this, "remindMeButton"};
    bool isTrial = false;
    bool remindMeClicked = false;
};

}  // namespace Quenvel
