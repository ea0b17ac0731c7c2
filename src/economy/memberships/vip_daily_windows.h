#pragma once

#include "economy/memberships/free_choices.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"
#include "ui/windows/foremost_window.h"

namespace Quenvel {

// Tells how many answers are free today, and what such an answer looks like.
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

// The cheap tier's answers are used up: there are more, for some days.
class AdditionalVipBenefitsWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    AdditionalVipBenefitsWindow() : DefaultAnimatedWindow("HighValueVip2UpgradedRewardWindow") {}

  private:
    void OnStarted() override;

    Element<Text> subtitleText{this, "subtitleText"};
    Element<Text> premiumChoicesText{this, "premiumChoicesText"};
};

// Fills a stock up once a day, and ends it when the player is no member any more.
class DailyChoicesChecker : public IPopUp {
  public:
    explicit DailyChoicesChecker(FreeChoices::Stock its) : stock(its) {}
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

// The luxury days of the cheap tier are over. Nothing is shown.
class Vip2TiersLuxBenefitsForCheapChecker : public IPopUp {
    bool Check() override { return FreeChoices::IsLuxuryOver(); }
    void Show(std::function<void()> callbackOnClose) override {
        FreeChoices::EndLuxury();
        if (callbackOnClose) callbackOnClose();
    }
};

}  // namespace Quenvel
