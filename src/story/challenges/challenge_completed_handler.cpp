#include "story/challenges/challenge_completed_handler.h"

#include "core/events/events_manager.h"
#include "core/game.h"
#include "library/game_book.h"
#include "story/challenges/complited_challenge_pop_up_window.h"
#include "story/chapter/game_controller.h"
#include "story/customization/customization_windows_opener.h"
#include "story/customization/hero_cloth_selection_scanner.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

// In chapters where the player dresses heroes, these messages would appear all the time. The answer is cached for the
// open book.
struct ClothSelectionCache : Singleton<ClothSelectionCache> {
    std::string bookId;
    bool hasClothSelection = false;
};
bool HasClothSelection() {
    ClothSelectionCache& cache = ClothSelectionCache::Get();
    const GameController& chapter = GameController::Get();
    if (cache.bookId != chapter.Book().Id()) {
        cache.bookId = chapter.Book().Id();
        cache.hasClothSelection = HeroClothSelectionScanner::HasClothSelection(chapter.Script());
    }
    return cache.hasClothSelection;
}

}  // namespace

void ChallengeCompletedHandler::OnCreated() {
    ChallengesService::Get().CompletedWhileReading.Connect(this, &ChallengeCompletedHandler::Handle);
}

void ChallengeCompletedHandler::Handle(const NewChallenge& challenge) {
    if (!HasClothSelection() || challenge.Type == ChallengeType::MakePremiumChoice) return Announce(challenge);
    if (challenge.Type != ChallengeType::ChangeOutfit) return;
    for (DefaultWindow* const window : WindowsManager::GetOpenWindows())
        if (dynamic_cast<ICustomizationWindow*>(window)) {
            window->onClosed = [onClosed = std::move(window->onClosed), self = Ref(this), challenge] {
                if (onClosed) onClosed();
                if (self) self->Announce(challenge);
            };
            return;
        }
    Announce(challenge);
}

void ChallengeCompletedHandler::Announce(const NewChallenge& challenge) {
    pending.push_back(challenge);
    if (pending.size() == 1) Run(AnnounceAll());
}

Task<> ChallengeCompletedHandler::AnnounceAll() {
    while (!pending.empty()) {
        const Ref<ComplitedChallengePopUpWindow> banner =
            BaseWindow::Create<ComplitedChallengePopUpWindow>(pending.front());
        co_await Until([&banner] { return !banner; });
        pending.pop_front();
    }
}

Task<> InBookTimeTracker::Count() {
    while (true) {
        co_await Seconds(60);
        EventsManager::Get().Publish(ChallengeActionEvent{ChallengeType::ReadMinutes});
    }
}

}  // namespace Quenvel
