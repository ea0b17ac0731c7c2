#include "engagement/week/seven_days_window.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "analytics/events/sections.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_kinds.h"
#include "engagement/week/seven_days.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void SevenDaysWindow::OnCreated() {
    ShowWeek();
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &SevenDaysWindow::ShowWeek);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &SevenDaysWindow::ShowWeek);
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { ShowWeek(); });
    collect->Tapped.Connect(this, [this] { Close(); });
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { isLeaving = true; });
}

void SevenDaysWindow::HandleParameters() {
    AnalyticsSender::SendEvent(events::D7Shown(parameters));
    AnalyticsSender::SendEvent(events::SectionShown2(analyticName, source));
}

void SevenDaysWindow::ShowWeek() {
    if (isCollecting) return;
    const std::vector<LimitedOfferReward> week = SevenDays::Week();
    const int taken = UserData::Get().sevenDayData.dayCounter;
    for (int number = 1; Node* const item = items->FindNode(std::to_string(number)); ++number) {
        item->SetActive(number <= static_cast<int>(week.size()));
        if (!item->IsActive()) continue;
        const bool isToday = number == taken + 1 && SevenDays::CanCollect();
        ShowDay(*item, number, week[static_cast<std::size_t>(number - 1)],
                number <= taken ? "taken"
                : isToday       ? "today"
                                : "waiting");
    }
    collect->SetEnabled(SevenDays::CanCollect());
    collect->SetText(SevenDays::CanCollect() ? Localization::Translate("TXT_TAKE_REWARD", {NameOf(SevenDays::Today())})
                                             : Localization::Translate("TXT_WEEK_TAKEN"));
}

void SevenDaysWindow::ShowDay(Node& item, int number, const LimitedOfferReward& content, const char* look) {
    item.FindNode<Text>("dayText")->SetText(Localization::Translate("TXT_WEEK_DAY", {std::to_string(number)}));
    const std::vector<Reward> rewards = content.ToRewards();
    for (std::size_t i = 0; i < 2; ++i) {
        Node& place = *item.FindNode(i == 0 ? "first" : "second");
        place.SetActive(i < rewards.size());
        if (place.IsActive()) ShowReward(place, rewards[i]);
    }
    item.ShowState(look);
}

void SevenDaysWindow::Close() {
    if (!isLeaving && isCollecting) return;
    if (!isLeaving && SevenDays::CanCollect()) return Collect();
    AnalyticsSender::SendEvent(events::SectionClosed2(analyticName));
    DefaultWindow::Close();
}

void SevenDaysWindow::Collect() {
    isCollecting = true;
    collect->SetEnabled(false);
    closeButton->SetEnabled(false);
    const int number = UserData::Get().sevenDayData.dayCounter + 1;
    const bool isLast = number == static_cast<int>(SevenDays::Week().size());  // its reward is shown at once
    SevenDays::Collect({.analytics = {analyticName, source, analyticName},
                        .motion = isLast ? std::function<Task<>()>()
                                         : [window = Ref(this), number] { return OpenDay(window, number); },
                        .showWindow = true,
                        .ui = RewardUIData{.header = Localization::Translate("TXT_WEEK_PRESENT")},
                        .checkOnOffer = true,
                        .done =
                            [window = Ref(this)] {
                                if (!window) return;
                                window->isCollecting = false;
                                window->Close();
                            }});
}

// The picture shows a house in which each day has a window of its own. Opens that window.
Task<> SevenDaysWindow::OpenDay(Ref<SevenDaysWindow> window, int number) {
    if (!window) co_return;
    const Ref<Node> item = window->items->FindNode(std::to_string(number));
    if (!item) co_return;
    SoundManager::Get().Player.PlaySfx("present");
    const TweenHandle growing = Animate(*item, {Property::Scale, 1, 1.12f, 0.4f});
    co_await growing;
    if (!item) co_return;
    item->ShowState("taken");
    const TweenHandle shrinking = Animate(*item, {Property::Scale, 1.12f, 1, 0.6f, Ease::InOut});
    co_await shrinking;
}

bool DailyRewardChecker::Check() {
    return LocalSettings::ThisRun().canShowDaySevenWindowAfterOnboarding && SevenDays::CanCollect();
}

void DailyRewardChecker::Show(std::function<void()> callbackOnClose) {
    WindowsManager::OpenWindow<SevenDaysWindow>("menu", AnalyticsContext::Get().currentPlace,
                                                std::move(callbackOnClose));
}

}  // namespace Quenvel
