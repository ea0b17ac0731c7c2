#include "story/chapter/chapter_rewards.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_service.h"
#include "library/book_list_helper.h"
#include "library/books_service.h"
#include "story/chapter/bonus_reward_window.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

GameBook* SelectedBook() { return BooksService::Get().SelectedBook(); }
bool IsLastChapter(const GameBook& book) { return book.ChapterProgress() >= book.ChapterCount() - 1; }

int DiamondsForChapter() {
    const bool isMember = SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess);
    if (RemoteConfigProvider::IsEnabled(keys::EnableChapterFinishedRewardPerSegment))
        if (const auto table = RemoteConfigProvider::Get<SegmentRewardTable>(keys::ChapterFinishedRewardPerSegmentData))
            return table->GetRewardAmount(UserData::Get().currentSegment, isMember);
    return isMember ? 4 : 2;
}

}  // namespace

bool RewardAfterChapterChecker::Check() {
    const GameBook* const book = SelectedBook();
    return !book || GameManager::Get().OnboardingFlowActive() || book->ChapterProgress() == 0 || IsLastChapter(*book);
}

void RewardAfterChapterChecker::Show(std::function<void()> callbackOnClose) {
    const GameBook* const book = SelectedBook();
    RewardService::Get().GrantRewards(
        {RewardFactory::CreateDiamonds(DiamondsForChapter())},
        {.analytics = {"chapter_end", BookListHelper::FormatBookProgress(book), "chapter_end"},
         .once = book ? fmt::format("chapter {} {}", book->Id(), book->ChapterProgress()) : "",
         .source = RewardSource::ChapterEnd,
         .showWindow = true,
         .ui = RewardUIData{.header = Localization::Translate("TXT_CHAPTER_REWARD")},
         .checkOnOffer = true,
         .done = std::move(callbackOnClose)});
}

bool BonusRewardInBookChecker::Check() {
    const GameBook* const book = SelectedBook();
    if (!AdsService::Get().IsRewardedAdReady() || AdsService::GetRewardedAdReward() < 1) return false;
    if (!book) return true;
    const bool isFirstChapterEver = GameManager::Get().OnboardingFlowActive() && book->ChapterProgress() == 0;
    return !isFirstChapterEver && !IsLastChapter(*book);
}

void BonusRewardInBookChecker::Show(std::function<void()> callbackOnClose) {
    WindowsManager::OpenWindow<BonusRewardWindow>(AdsService::GetRewardedAdReward(), GetScreenPath(),
                                                  std::move(callbackOnClose));
}

}  // namespace Quenvel
