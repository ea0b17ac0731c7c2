#pragma once

#include <optional>

#include "economy/rewards/offer_report.h"
#include "engagement/wheel/daily_spin_wheel.h"
#include "engine/motion/motion.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The default wheel and the golden wheel, each with its host. The parameter names the screen that opened the window.
class DailySpinWheelWindow : public DefaultWindow, public IParametrizedWindow<std::string> {
  public:
    DailySpinWheelWindow() : DefaultWindow("DailySpinWindow") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void ShowWheel(bool golden);
    void Refresh();
    void ShowDefaultButton();
    void ShowGoldenButton();
    Node& ShowButton(const char* holder, const std::string& note);
    Task<> ConnectStore();

    void OnSpinPressed();
    void BuySpin();
    void StartSpin(bool golden);
    static Task<> ShowSpin(Ref<DailySpinWheelWindow> window, bool golden, int sector);
    void OnSpinEnded();
    void OnCountdownEnd();
    void SetBusy(bool busy);
    Task<> PlayLine();
    void HideLine();

    DailySpinWheel& Wheel(bool golden) { return golden ? *luxuryWheel : *defaultWheel; }

    Element<DailySpinWheel> defaultWheel{this, "defaultWheel"};
    Element<DailySpinWheel> luxuryWheel{this, "luxuryWheel"};
    Element<Node> manImage{this, "manImage"};
    Element<Node> wallet{this, "wallet"};
    Element<Node> dialog{this, "dialog"};
    Element<Text> textLabel{this, "textLabel"};
    Element<Node> nameLabel{this, "nameLabel"};
    Element<Node> spinButton{this, "spinButton"};
    Element<TimerText> timerText{this, "timerText"};
    Element<Button> moveToLuxuryButton{this, "moveToLuxuryButton"};
    Element<Button> moveToDefaultButton{this, "moveToDefaultButton"};

    std::optional<OfferReport> report;
    bool isGolden = false;
    bool isBusy = false;             // a purchase or a spin is in progress
    bool hasCountdownEnded = false;  // while the window was busy
    Connection countdown;
    Task<> line;
};

// Shows the wheel in the menu, once a day, after the daily rewards are over.
class MenuSpinChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
