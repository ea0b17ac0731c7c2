#include "ui/loading/splash_window.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/utils/random.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void SplashWindow::OnCreated() {
    EventsManager::Get().Subscribe<StartupProgressEvent>(this, &SplashWindow::Advance);
    GameManager::Get().SplashClosing.Connect(this, [this] { Close(); });
    GameManager::Get().SplashToTop.Connect(this, &SplashWindow::CoverAllButMessages);
    Run(Reveal());
}

void SplashWindow::CoverAllButMessages() {
    constexpr int top = 1000;
    Root().SetOrder(top);
    for (const DefaultWindow* const window : WindowsManager::GetOpenWindows())
        if (dynamic_cast<const IOverlayWindow*>(window))
            window->Root().SetOrder(top + window->Root().Order().value_or(0));
}

Task<> SplashWindow::Reveal() {
    co_await Seconds(revealDelay);
    progress->SetActive(true);
    co_await Fill(65, true);
}

void SplashWindow::Advance() { Run(Fill(35, false)); }

// Adds `amount` percent, then keeps creeping forward so that the bar never seems to have stopped.
Task<> SplashWindow::Fill(int amount, bool slowly) {
    const int target = std::min(percent + amount, 100);
    while (percent < target) {
        bar->SetFilled(static_cast<float>(++percent) / 100);
        if (slowly) co_await NextFrame();
    }
    while (percent < 96) {
        co_await Seconds(Random::Between(0.7, 2.3));
        bar->SetFilled(static_cast<float>(++percent) / 100);
    }
}

}  // namespace Quenvel
