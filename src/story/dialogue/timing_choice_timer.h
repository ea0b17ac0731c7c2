#pragma once

#include "engine/view/panel.h"

namespace Quenvel {

// The countdown of a timed choice.
class TimingChoiceTimer : public Panel {
  public:
    void ShowTime(int seconds);  // without starting
    void StartTimer(int seconds);
    void StopTimer() { isRunning = false; }
    Signal<> Ended;

  private:
    void OnUpdate(double seconds) override;
    void Show();

    Element<ProgressBar> bar{this, "bar"};
    Element<Text> label{this, "seconds"};
    double time = 0;  // in total, in seconds
    double secondsLeft = 0;
    bool isRunning = false;
    std::string_view shownState;
};

}  // namespace Quenvel
