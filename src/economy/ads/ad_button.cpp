#include "economy/ads/ad_button.h"

#include "analytics/analytics_context.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/time/date_time_utils.h"
#include "core/time/timed_actions_service.h"
#include "economy/ads/ads_service.h"
#include "ui/localization/localization.h"

namespace Quenvel {

void AdButton::Setup(const AdReward& adReward, std::string screenPath, std::function<void()> onRewardSeen) {
    reward = &adReward;
    path = std::move(screenPath);
    onSeen = std::move(onRewardSeen);
    Root().Tapped.Connect(this, &AdButton::Watch);
    TimedActionsService::Get().TickEvent.Connect(this, &AdButton::Refresh);
    Refresh();
}

bool AdButton::IsReady() const { return AdsService::Get().IsRewardedAdReady() && reward->SecondsLeft() <= 0; }

void AdButton::Refresh() {
    const double left = reward->SecondsLeft();
    const bool isAdReady = AdsService::Get().IsRewardedAdReady();
    videoContainer->SetActive(isAdReady && left <= 0);
    timerContainer->SetActive(isAdReady && left > 0);
    unavailableText->SetActive(!isAdReady);
    timerText->SetText(TimeFormatUtils::FormatHoursMinutesSeconds(left));
    static_cast<Button&>(Root()).SetEnabled(isAdReady && left <= 0);
}

void AdButton::Watch() {
    if (!IsReady()) return;
    const auto refresh = [self = Ref(this)](bool) {
        if (self) self->Refresh();
    };
    const auto notify = [self = Ref(this)] {
        if (self) self->onSeen();
    };
    reward->Watch(path, refresh, notify);
}

// --- Panel of the shop -----------------------------------------------------------------------------------------------

void FreeAdPanel::Setup(const AdReward& adReward, const std::string& rewardText) {
    countLabel->SetText(rewardText);
    if (!std::exchange(reward, &adReward)) {
        buyButton->Tapped.Connect(this, &FreeAdPanel::Watch);
        TimedActionsService::Get().TickEvent.Connect(this, &FreeAdPanel::Refresh);
        EventsManager::Get().Subscribe<RewardedAdAvailableEvent>(this, [this](const RewardedAdAvailableEvent&) {
            isLooking = false;
            Refresh();
        });
    }
    Refresh();
}

// Players who have left the shop don't see a message if no ad is found.
void FreeAdPanel::OnDestroyed() { StopLooking(); }

void FreeAdPanel::StopLooking() {
    if (std::exchange(isLooking, false)) AdsService::Get().StopFreeAdTimer();
}

void FreeAdPanel::Refresh() {
    isLooking = isLooking && !AdsService::Get().IsRewardedAdReady();
    const double left = reward->SecondsLeft();
    const auto format = reward == &AdRewards::shopDiamonds ? TimeFormatUtils::FormatMinutesSeconds
                                                           : TimeFormatUtils::FormatHoursMinutesSeconds;
    buyButton->SetEnabled(!isLooking && left <= 0);
    priceLabel->SetText(isLooking  ? Localization::Translate("TXT_LOADING_LABEL")
                        : left > 0 ? format(left)
                                   : Localization::Translate("TXT_ADS_ALL_WATCH_AD"));
}

void FreeAdPanel::Watch() {
    const auto ended = [self = Ref(this)](bool isWatched) {
        if (!self) return;
        if (isWatched)
            self->StopLooking();
        else
            self->LookForAnother();
        self->Refresh();
    };
    reward->Watch(AnalyticsContext::Get().currentPlace + "/Shop", ended);
}

void FreeAdPanel::LookForAnother() {
    constexpr int seconds = 5;
    isLooking = true;
    AdsService::Get().StartFreeAdTimer(AdPlacement::Shop, seconds);
}

}  // namespace Quenvel
