#include "story/dialogue/timing_choice_timer.h"

#include <cmath>

#include "story/stage/top_panel_dialog.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Whether a window covers the answers or the pause menu is open.
static bool IsPaused() {
    const TopPanelDialog* const panel = TopPanelDialog::Find();
    return !WindowsManager::IsVisibleToPlayer() || (panel && panel->IsOpen());
}

void TimingChoiceTimer::ShowTime(int seconds) {
    time = secondsLeft = seconds;
    Root().SetActive(true);
    Show();
}

void TimingChoiceTimer::StartTimer(int seconds) {
    ShowTime(seconds);
    isRunning = true;
}

void TimingChoiceTimer::OnUpdate(double seconds) {
    if (!isRunning || IsPaused()) return;
    secondsLeft -= seconds;
    Show();
    if (secondsLeft > 0) return;
    isRunning = false;
    Ended.Raise();
}

void TimingChoiceTimer::Show() {
    const double shareLeft = time > 0 ? std::max(0.0, secondsLeft / time) : 0;
    bar->SetFilled(static_cast<float>(1 - shareLeft));
    const char* const state = shareLeft > 1.0 / 3 ? "early" : "late";
    if (std::exchange(shownState, state) != state) bar->ShowState(state);
    label->SetText(std::to_string(std::max(0, static_cast<int>(std::ceil(secondsLeft)))));
}

}  // namespace Quenvel
