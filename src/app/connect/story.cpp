#include "app/connect/connect.h"
#include "core/game_core.h"
#include "library/game_book.h"
#include "story/chapter/chapter_rewards.h"
#include "story/chapter/new_art_announce_window.h"
#include "story/dialogue/dialog_system.h"
#include "story/phone/smartphone_message_history.h"
#include "support/bug_report.h"

namespace Quenvel {

void ConnectStory() {
    Game::The<PopUpKinds>().Add<RewardAfterChapterChecker>();
    Game::The<PopUpKinds>().Add<BonusRewardInBookChecker>();
    Game::The<PopUpKinds>().Add<NewArtAnnounceInBookChecker>();
    GameCore::Events().Subscribe<ReadingBegunAgainEvent>(
        nullptr, [](const ReadingBegunAgainEvent& event) { SmartphoneMessageHistory::ClearBook(event.bookId); });
    BugReport::Screen& screen = Game::The<BugReport::Screen>();
    screen.line = [] { return DialogSystem::Instance() ? DialogSystem::Instance()->CurrentText() : ""; };
    screen.answers = [] {
        return DialogSystem::Instance() ? DialogSystem::Instance()->ShownOptionTexts() : std::vector<std::string>();
    };
}

}  // namespace Quenvel
