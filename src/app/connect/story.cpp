#include "app/connect/connect.h"
#include "core/game_core.h"
#include "library/game_book.h"
#include "story/chapter/chapter_rewards.h"
#include "story/phone/smartphone_message_history.h"

namespace Quenvel {

void ConnectStory() {
    Game::The<PopUpKinds>().Add<RewardAfterChapterChecker>();
    Game::The<PopUpKinds>().Add<BonusRewardInBookChecker>();
    GameCore::Events().Subscribe<ReadingBegunAgainEvent>(
        nullptr, [](const ReadingBegunAgainEvent& event) { SmartphoneMessageHistory::ClearBook(event.bookId); });
}

}  // namespace Quenvel
