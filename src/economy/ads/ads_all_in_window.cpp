#include "economy/ads/ads_all_in_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "economy/ads/ads_all_in_data.h"
#include "economy/ads/survey_offerwall_service.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/motion/tween.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/ads_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// --- The television --------------------------------------------------------------------------------------------------

void AdCard::Setup(const Reward& reward, bool isLit) {
    ShowReward(*greenButton, reward, "x");
    greenButton->ShowState(isLit ? "lit" : "waiting");
    greenButton->SetInteractive(isLit);
}

void SingleAdRewardsBlock::Setup(const std::string& path) {
    Root().SetActive(!AdRewards::NextCarouselRewards().empty());
    if (!Root().IsActive()) return;
    ShowCards();
    adButton->Setup(AdRewards::carousel, path, [this] { MoveUp(); });
}

void SingleAdRewardsBlock::ShowCards() {
    const std::vector<Reward> rewards = AdRewards::NextCarouselRewards();
    cards.Show(rewards, [](AdCard& card, const Reward& reward) { card.Setup(reward, false); });
    cards[0].Setup(rewards.front(), true);
    cards[0].greenButton->Tapped.DisconnectAll();
    cards[0].greenButton->Tapped.Connect(this, [this] { adButton->Watch(); });
}

void SingleAdRewardsBlock::MoveUp() {
    const float distance = cards.Count() > 1 ? cards[1].Root().Place().x - cards[0].Root().Place().x : 240;
    const auto showNext = [this, distance] {
        ShowCards();
        for (std::size_t i = 0; i < cards.Count(); ++i)
            Animate(cards[i].Root(), {Property::OffsetX, distance, 0, 0.35f, Ease::Overshoot});
        Animate(cards[0].Root(), {Property::Opacity, 1, 1, 0});
        Animate(cards[cards.Count() - 1].Root(), {Property::Opacity, 0, 1, 0.35f});
    };
    Animate(cards[0].Root(), {Property::Opacity, 1, 0, 0.25f});
    Animate(cards[0].Root(), {Property::OffsetX, 0, -distance, 0.25f, Ease::In}, showNext);
}

// --- The daily bank --------------------------------------------------------------------------------------------------

void BigAdRewardBlock::Setup(const std::string& path) {
    const SecondTVBlock bank = AdsAllInData::Load().secondTVBlock;
    Root().SetActive(bank.adsAmount > 0);
    if (!Root().IsActive()) return;
    rewardText->SetText("x" + AmountText(bank.diamondReward));
    adButton->Setup(AdRewards::dailyBank, path, [this] { Refresh(); });
    TimedActionsService::Get().TickEvent.Connect(this, &BigAdRewardBlock::Refresh);
    Refresh();
}

void BigAdRewardBlock::Refresh() {
    const int total = AdsAllInData::Load().secondTVBlock.adsAmount;
    const int watched = std::min<int>(UserData::Get().adsData.adTVSecondBlockCount, total);
    const float share = static_cast<float>(watched) / static_cast<float>(total);
    progress->SetFilled(share);
    progressFill->SetFilled(share);
    progressText->SetText(fmt::format("{} / {}", watched, total));
    timerParent->SetActive(watched < total);
    claimed->SetActive(watched >= total);
    timerText->SetText(TimeFormatUtils::FormatHoursMinutesSeconds(
        DateTimeUtils::SecondsBetween(GameTimeService::Now(), DateTimeUtils::NextMidnight())));
}

// --- The window ------------------------------------------------------------------------------------------------------

void AdsAllInWindow::OnStarted() {
    const std::string path = GetScreenPath();
    AnalyticsSender::SendEvent(events::OfferShownEventData(analyticName, analyticName, path));
    AnalyticsSender::SendEvent(events::OfferShown2({.screenId = analyticName, .path = path, .type = analyticName}));
    singleAdRewardsBlock->Setup(path);
    bigAdRewardBlock->Setup(path);
    pollwickButton->Tapped.Connect(this, [this] { SurveyOfferwallService::Get().ShowOfferwall(analyticName); });
    TimedActionsService::Get().TickEvent.Connect(this, &AdsAllInWindow::RefreshSurveys);
    RefreshSurveys();
}

void AdsAllInWindow::RefreshSurveys() {
    const bool isReady = SurveyOfferwallService::Get().OfferwallReady();
    pollwickButton->SetEnabled(isReady);
    pollwickButtonText->SetText(
        Localization::Translate(isReady ? "TXT_ADS_ALL_IN_TAKE_SURVEYS" : "TXT_ADS_ALL_IN_KESTRA_UNAVAILABLE"));
}

AdsAllInBanner::AdsAllInBanner(const json::value& attributeValue) : isInShop(attributeValue.as_string() == "shop") {}

void AdsAllInBanner::OnCreated() {
    const auto segments = isInShop ? &AdsAllInData::bannerSegments : &AdsAllInData::TVSegments;
    button->SetActive(AdsAllInData::IsOnFor(segments));
    prices->SetActive(false);
    endsIn->SetActive(false);
    title->SetText(Localization::Translate("TXT_QUENVEL_TV"));
    button->Tapped.Connect(this, [] { WindowsManager::OpenWindow<AdsAllInWindow>(GetScreenPath()); });
}

}  // namespace Quenvel
