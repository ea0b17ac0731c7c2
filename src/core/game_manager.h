#pragma once

#include <functional>
#include <string>

#include "engine/events/signal.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// What screens ask of the main menu, and what concerns the whole game: pause, language, the first-run flow.
class GameManager : public Owner {
  public:
    GameManager();
    ~GameManager();

    // A game without focus is paused.
    Signal<bool> PauseChanged;
    Signal<> LanguageChanged;
    Signal<std::string, std::string, std::string> BookPreviewRequested;  // book id, place, extra text
    Signal<> ChatsGoHome;
    Signal<> ChatsExploreRequested;
    Signal<> ChatsShopRequested;
    Signal<> ChatsListRequested;

    // For what is only in memory: the player has left, and the phone may end the game without warning. An action that
    // fails stops no other.
    void SaveWhenLeft(Owner* owner, std::function<void()> save);
    void SaveNow() const { SavingDue.Raise(); }

    DateTime FocusLostTime() const { return focusLostTime; }

    // A book that the main menu opens at once instead of showing itself.
    std::string PendingBookId;

    // The first screen was reached. Nothing pops up before.
    bool StartupCompleted = false;

    // Much was made in this frame: it is drawn with the next one. Only the first screen never waits.
    void PutOffDrawing();

    // True while a player who is new goes through the onboarding or a campaign's book; the splash then covers it.
    bool OnboardingFlowActive() const { return onboardingFlow; }
    void SetSplashOnTop(bool onTop);
    // Called by the first screen. The splash window listens to both.
    void CloseSplashWindow() const { SplashClosing.Raise(); }
    Signal<> SplashClosing;
    Signal<> SplashToTop;

  private:
    void OnFocusChanged(bool focused);

    Signal<> SavingDue;
    DateTime focusLostTime;
    bool onboardingFlow = false;
    std::uint64_t firstScreenFrame = 0;
};

}  // namespace Quenvel
