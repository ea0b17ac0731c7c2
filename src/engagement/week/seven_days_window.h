#pragma once

#include "economy/rewards/reward_factory.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The daily rewards. Closing the window first collects today's reward. The parameter names the screen that opened the
// window.
class SevenDaysWindow : public DefaultWindow, public IParametrizedWindow<std::string> {
  public:
    SevenDaysWindow() : DefaultWindow("Day7modal") {}
    void HandleParameters() override;
    void Close() override;

  private:
    void OnCreated() override;
    void ShowWeek();
    static void ShowDay(Node& item, int number, const LimitedOfferReward& content, const char* look);
    void Collect();
    static Task<> OpenDay(Ref<SevenDaysWindow> window, int number);

    Element<Node> items{this, "items"};
    Element<Button> collect{this, "collect"};
    bool isCollecting = false;
    bool isLeaving = false;  // all windows are closing, for example for a change of scene
};

// Shows the window in the menu on each day with a reward.
class DailyRewardChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
