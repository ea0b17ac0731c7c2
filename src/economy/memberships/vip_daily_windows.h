#pragma once

#include "economy/memberships/free_choices.h"
#include "engine/loop/task.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Shows how many choices are free today, and what a free choice looks like in a story.
class ExpensiveVipDailyRewardWindow : public DefaultAnimatedWindow,
                                      public IOverlayWindow,
                                      public IForemostWindow,
                                      public IParametrizedWindow<int> {
  public:
    void HandleParameters() override;

  private:
    Element<Text> descriptionLabel{this, "descriptionLabel"};
    Element<Text> price{this, "price"};
};

// Tells players with the cheap tier, when their free choices are used up, that they have more for some days.
class AdditionalVipBenefitsWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    AdditionalVipBenefitsWindow() : DefaultAnimatedWindow("HighValueVip2UpgradedRewardWindow") {}

  private:
    void OnStarted() override;

    Element<Text> subtitleText{this, "subtitleText"};
    Element<Text> premiumChoicesText{this, "premiumChoicesText"};
};

// Refills a stock once a day, and removes it when the membership has ended.
class DailyChoicesChecker : public IPopUp {
  public:
    explicit DailyChoicesChecker(FreeChoices::Stock checkedStock) : stock(checkedStock) {}
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;

  private:
    const FreeChoices::Stock stock;
};
struct Vip2TiersDailyRewardChecker : DailyChoicesChecker {
    Vip2TiersDailyRewardChecker() : DailyChoicesChecker(FreeChoices::Stock::Vip2Tiers) {}
};
struct ExpensiveVipDailyRewardChecker : DailyChoicesChecker {
    ExpensiveVipDailyRewardChecker() : DailyChoicesChecker(FreeChoices::Stock::ExpensiveVip) {}
};

// Restores the cheap tier after its luxury days. Shows nothing.
class Vip2TiersLuxBenefitsForCheapChecker : public IPopUp {
    bool Check() override { return FreeChoices::IsLuxuryOver(); }
    void Show(std::function<void()> callbackOnClose) override {
        if (Check()) FreeChoices::EndLuxury();
        if (callbackOnClose) callbackOnClose();
    }
};

// Refills the free choices of members if that is due today, and shows their number. Ends when the player has closed the
// windows, or immediately if nothing is due.
Task<> GiveDailyChoices();

}  // namespace Quenvel
