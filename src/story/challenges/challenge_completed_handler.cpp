#include "story/challenges/challenge_completed_handler.h"

#include "core/game_core.h"
#include "library/game_book.h"
#include "story/challenges/complited_challenge_pop_up_window.h"
#include "story/chapter/game_controller.h"
#include "story/customization/customization_windows.h"
#include "story/customization/hero_cloth_selection_scanner.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

// Where heroes are dressed, such news would come all the time. Known once for each book.
struct ClothesOfBook {
    std::string bookId;
    bool areChosen = false;
};
bool AreClothesChosen() {
    ClothesOfBook& known = Game::The<ClothesOfBook>();
    const GameController& chapter = GameController::Get();
    if (known.bookId != chapter.Book().Id())
        known = {chapter.Book().Id(), HeroClothSelectionScanner::HasClothSelection(chapter.Script())};
    return known.areChosen;
}

}  // namespace

void ChallengeCompletedHandler::OnCreated() {
    GameServices::Get<ChallengesService>().CompletedWhileReading.Connect(this, &ChallengeCompletedHandler::Handle);
}

void ChallengeCompletedHandler::Handle(const NewChallenge& challenge) {
    if (!AreClothesChosen() || challenge.Type == ChallengeType::MakePremiumChoice) return Tell(challenge);
    if (challenge.Type != ChallengeType::ChangeOutfit) return;
    for (DefaultWindow* const window : WindowsManager::GetOpenWindows())
        if (dynamic_cast<ICustomizationWindow*>(window)) {
            window->onClosed = [closed = std::move(window->onClosed), self = Ref(this), challenge] {
                if (closed) closed();
                if (self) self->Tell(challenge);
            };
            return;
        }
    Tell(challenge);
}

void ChallengeCompletedHandler::Tell(const NewChallenge& challenge) {
    waiting.push_back(challenge);
    if (waiting.size() == 1) Run(TellAll());
}

Task<> ChallengeCompletedHandler::TellAll() {
    while (!waiting.empty()) {
        const Ref<ComplitedChallengePopUpWindow> strip =
            BaseWindow::Create<ComplitedChallengePopUpWindow>(waiting.front());
        co_await Until([&strip] { return !strip; });
        waiting.pop_front();
    }
}

Task<> InBookTimeTracker::Count() {
    while (true) {
        co_await Seconds(60);
        GameCore::Events().Publish(ChallengeActionEvent{ChallengeType::ReadMinutes});
    }
}

}  // namespace Quenvel
