#include "economy/ads/ad_rewards.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/ads.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "economy/ads/ads_all_in_data.h"
#include "economy/ads/ads_service.h"
#include "economy/rewards/reward_service.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

std::string FirstTVBlock::JsonKey(std::string_view member) { return Capitalised(member); }
std::string SecondTVBlock::JsonKey(std::string_view member) { return Capitalised(member); }
std::string AdsAllInData::JsonKey(std::string_view member) { return Capitalised(member); }
AdsAllInData AdsAllInData::Load() { return RemoteConfigProvider::GetOrDefault<AdsAllInData>(keys::AdsAllInData); }
bool AdsAllInData::IsOnFor(std::vector<std::string> AdsAllInData::*segments) {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableAdsAllIn)) return false;
    const AdsAllInData data = Load();
    const std::string_view segment = GetDescription(UserData::Get().currentSegment);
    return std::ranges::find(data.*segments, segment) != (data.*segments).end();
}

double AdReward::SecondsLeft() const { return DateTimeUtils::SecondsBetween(GameTimeService::Now(), next()); }

void AdReward::Watch(const std::string& screenPath, std::function<void(bool)> ended, Action seen) const {
    const auto onEnd = [this, ended = std::move(ended), seen = std::move(seen)](bool isWatched) {
        if (isWatched) pay(seen);
        if (ended) ended(isWatched);
    };
    AdsService::Get().ShowRewardedAd(onEnd, screenPath, place, placement);
}

namespace {

AdsData& Ads() { return UserData::Get().adsData; }

// Returns `next`, but at most one cooldown from now, in case the clock was set forward and back again.
DateTime LimitToCooldown(Stored<DateTime>& next, double cooldown) {
    const DateTime end = GameTimeService::Now().PlusSeconds(cooldown);
    if (*next > end) next.Set(end);
    return next;
}

void Grant(Reward reward, RewardAnalyticsData analytics, AdReward::Action seen) {
    RewardService::Get().GrantRewards({std::move(reward)}, {.analytics = std::move(analytics),
                                                            .source = RewardSource::RewardedAd,
                                                            .showWindow = true,
                                                            .checkOnOffer = true,
                                                            .done = std::move(seen)});
}

// --- The shop --------------------------------------------------------------------------------------------------------

double SecondsForNextDiamonds() { return AdsService::Get().GetMinutesForNextFreeAd() * 60.0; }
DateTime NextDiamondsTime() { return LimitToCooldown(Ads().nextRewardedAdWillAvailable, SecondsForNextDiamonds()); }

void GrantDiamonds(AdReward::Action seen) {
    AnalyticsSender::SendEvent(events::AdDiamondsGranted());
    AdsService::Get().RefreshFreeAdCooldown();
    Ads().currentAdsCooldownCount.Add(1);
    const DateTime next = GameTimeService::Now().PlusSeconds(SecondsForNextDiamonds());
    Ads().nextRewardedAdWillAvailable.Set(next);
    Grant(RewardFactory::CreateDiamonds(AdsService::GetRewardedAdReward()), {"ad_watched", GetScreenPath(), "ad"},
          std::move(seen));
    AnalyticsSender::SendEvent(events::AdTimerStarted("ShopTimerDiamonds", next));
}

constexpr double secondsForNextTicket = 5 * 3600;
DateTime NextTicketTime() {
    return LimitToCooldown(UserData::Get().currencyData.nextTimeClaimTicket, secondsForNextTicket);
}

void GrantTicket(AdReward::Action seen) {
    const DateTime next = GameTimeService::Now().PlusSeconds(secondsForNextTicket);
    UserData::Get().currencyData.nextTimeClaimTicket.Set(next);
    Grant(RewardFactory::CreateTickets(AdRewards::ticketsForAd), {"ad_watched", GetScreenPath(), "ad"},
          std::move(seen));
    AnalyticsSender::SendEvent(events::AdTimerStarted("ShopTimerTickets", next));
}

// --- Quenvel TV ------------------------------------------------------------------------------------------------------

constexpr const char* television = "QuenvelTV";

DateTime NextCarouselTime() {
    return LimitToCooldown(Ads().adTVFirstBlockNextWillBeAvailable, AdsAllInData::Load().firstTVBlock.cooldown * 60.0);
}

void GrantCarouselReward(AdReward::Action seen) {
    const FirstTVBlock block = AdsAllInData::Load().firstTVBlock;
    if (block.rewards.empty()) return;
    const bool isLast = Ads().adTVFirstBlockCount + 1 >= block.adsInRow;
    if (isLast) Ads().adTVFirstBlockNextWillBeAvailable.Set(GameTimeService::Now().PlusSeconds(block.cooldown * 60.0));
    Ads().adTVFirstBlockCount.Set(isLast ? 0 : Ads().adTVFirstBlockCount + 1);
    const std::size_t index = static_cast<std::size_t>(Ads().adTVFirstBlockRewardsIndex) % block.rewards.size();
    Ads().adTVFirstBlockRewardsIndex.Set(static_cast<int>((index + 1) % block.rewards.size()));
    Grant(block.rewards[index], {television, GetScreenPath(), fmt::format("Carousel{}", index + 1)}, std::move(seen));
}

// Each day starts with an empty bank.
void EmptyBankAtMidnight() {
    const DateTime midnight = DateTimeUtils::NextMidnight();
    Stored<DateTime>& nextRound = Ads().adTVSecondBlockNextRoundWillBeAvailable;
    if (*nextRound <= GameTimeService::Now()) Ads().adTVSecondBlockCount.Set(0);
    if (*nextRound <= GameTimeService::Now() || *nextRound > midnight) nextRound.Set(midnight);
}

DateTime NextBankTime() {
    EmptyBankAtMidnight();
    const SecondTVBlock block = AdsAllInData::Load().secondTVBlock;
    if (Ads().adTVSecondBlockCount >= block.adsAmount) return Ads().adTVSecondBlockNextRoundWillBeAvailable;
    return LimitToCooldown(Ads().adTVSecondBlockNextWillBeAvailable, block.cooldown * 60.0);
}

void FillBank(AdReward::Action seen) {
    EmptyBankAtMidnight();
    const SecondTVBlock block = AdsAllInData::Load().secondTVBlock;
    const bool startsCooldown = Ads().adTVSecondBlockCountInRow + 1 >= block.adsInRow;
    if (startsCooldown)
        Ads().adTVSecondBlockNextWillBeAvailable.Set(GameTimeService::Now().PlusSeconds(block.cooldown * 60.0));
    Ads().adTVSecondBlockCountInRow.Set(startsCooldown ? 0 : Ads().adTVSecondBlockCountInRow + 1);
    Ads().adTVSecondBlockCount.Add(1);
    if (Ads().adTVSecondBlockCount == block.adsAmount)
        Grant(RewardFactory::CreateDiamonds(block.diamondReward), {television, GetScreenPath(), "AdsDailyBank"},
              std::move(seen));
    else if (seen)
        seen();
}

}  // namespace

const AdReward AdRewards::shopDiamonds{"crystals_shop", AdPlacement::Shop, NextDiamondsTime, GrantDiamonds};
const AdReward AdRewards::shopTicket{"tickets_shop", AdPlacement::Ticket, NextTicketTime, GrantTicket};
const AdReward AdRewards::carousel{"Carousel", AdPlacement::None, NextCarouselTime, GrantCarouselReward};
const AdReward AdRewards::dailyBank{"AdsDailyBank", AdPlacement::None, NextBankTime, FillBank};

std::vector<Reward> AdRewards::NextCarouselRewards() {
    const FirstTVBlock block = AdsAllInData::Load().firstTVBlock;
    constexpr int maxShown = 100;
    std::vector<Reward> next;
    if (block.rewards.empty()) return next;
    for (int i = 0; i < std::min(block.scrollCapacity, maxShown); ++i)
        next.push_back(
            block.rewards[static_cast<std::size_t>(Ads().adTVFirstBlockRewardsIndex + i) % block.rewards.size()]);
    return next;
}

}  // namespace Quenvel
