#pragma once

#include "core/game.h"
#include "economy/memberships/offer_window_params.h"
#include "economy/memberships/subscription_offer_window.h"

namespace Quenvel {

// Schedules a notification before the free trial ends. Set by the code that can send notifications.
struct TrialReminder : Singleton<TrialReminder> {
    std::function<void()> plan;
};

// Offers premium access with a timeline of the free trial, up to the first payment.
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
    bool canRemind = false;  // there is a free trial, and a day on which to remind the player of its end
    bool remindMeClicked = false;
};

}  // namespace Quenvel
