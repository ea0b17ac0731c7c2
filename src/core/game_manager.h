#pragma once

#include <functional>
#include <string>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// State and signals of the whole game: pause, language, the onboarding, and requests of screens to the main menu.
class GameManager : public Owner, public Singleton<GameManager> {
  public:
    GameManager();
    ~GameManager();

    // Raised with true when the game loses the focus, and with false when it gets it back.
    Signal<bool> PauseChanged;
    Signal<> LanguageChanged;
    Signal<std::string, std::string, std::string> BookPreviewRequested;  // book ID, place, extra text
    Signal<> ChatsGoHome;
    Signal<> ChatsExploreRequested;
    Signal<> ChatsShopRequested;
    Signal<> ChatsListRequested;

    // Calls `save` whenever the game loses the focus, because the device may then kill it without warning. For data
    // that is only in memory. If `save` throws, the other actions still run.
    void SaveOnFocusLoss(Owner* owner, std::function<void()> save);
    void SaveNow() const { SavingDue.Raise(); }

    DateTime FocusLostTime() const { return focusLostTime; }

    // If set, the main menu opens this book immediately instead of showing itself.
    std::string PendingBookId;

    // True once the first screen is reached. Nothing pops up before that.
    bool StartupCompleted = false;

    // Skips drawing in this frame, for callers that have just created or uncovered many nodes.
    void PostponeDrawing();

    // True while a new player goes through the onboarding or reads a campaign's book.
    bool OnboardingFlowActive() const { return onboardingFlow; }
    // Starts or ends that flow. At the start, the splash window covers the screen until the first screen closes it.
    void SetSplashOnTop(bool onTop);
    // Called by the first screen. The splash window listens to both signals.
    void CloseSplashWindow() const { SplashClosing.Raise(); }
    Signal<> SplashClosing;
    Signal<> SplashToTop;

  private:
    void OnFocusChanged(bool focused);

    Signal<> SavingDue;
    DateTime focusLostTime;
    bool onboardingFlow = false;
};

}  // namespace Quenvel
