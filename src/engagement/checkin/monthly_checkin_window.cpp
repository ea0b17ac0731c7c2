#include "engagement/checkin/monthly_checkin_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/text/strings.h"
#include "engine/view/stage.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/common_data.h"

namespace Quenvel {

namespace {

using State = MonthlyCheckinDayState;

bool IsMember() { return SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess); }

}  // namespace

void MonthlyCheckinWindow::OnCreated() {
    claimButton->Tapped.Connect(this, [this] { Claim(MonthlyCheckin::ClaimToday); });
    recoverButton->Tapped.Connect(
        this, [this] { Claim(IsMember() ? MonthlyCheckin::RecoverForFree : MonthlyCheckin::RecoverForDiamonds); });
    freeRecoverButton->Tapped.Connect(this, [window = Ref(this)] {
        SubscriptionService::Get().OpenSubscriptionWindow(SubscriptionPlacement::Other, GetScreenPath(), [window] {
            if (window) window->Refresh();
        });
    });
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &MonthlyCheckinWindow::Refresh);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &MonthlyCheckinWindow::Refresh);
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { Refresh(); });
    Refresh();
    SnapTo();
}

void MonthlyCheckinWindow::OnStarted() {
    const std::string path = GetScreenPath();
    AnalyticsSender::SendEvent(
        events::OfferShown2({.screenId = analyticName, .path = path, .type = "monthly_checkin"}));
    AnalyticsSender::SendEvent(events::OfferShownDetails("", "", "", path, "monthly_checkin", analyticName));
    MonthlyCheckin::GiveGoalRewards();
}

void MonthlyCheckinWindow::Claim(void (*claim)()) {
    const int before = UserData::Get().commonData.CountCheckedMonthlyDays();
    claim();
    if (UserData::Get().commonData.CountCheckedMonthlyDays() > before) SoundManager::Get().Player.PlaySfx("stamp");
    Refresh();
}

void MonthlyCheckinWindow::Refresh() {
    UserData::Get().commonData.RefreshMonthlyCheckin();
    const std::string days = std::to_string(MonthlyCheckin::DaysInMonth());
    durationText->SetText(Capitalised(MonthlyCheckin::MonthName()));
    currentDayText->SetText(
        Localization::Translate("TXT_CHECKIN_DAY_OF", {std::to_string(MonthlyCheckin::Today()), days}));
    SetupItems();
    SetupGoals();
    SetupButtons();
}

void MonthlyCheckinWindow::SetupItems() {
    std::vector<Reward> rewards = MonthlyCheckin::Data().rewards;
    rewards.resize(std::min(rewards.size(), static_cast<std::size_t>(MonthlyCheckin::DaysInMonth())));
    int day = 0;
    items.Show(rewards, [&day](Node& view, const Reward& reward) {
        view.ShowState(boost::describe::enum_to_string(MonthlyCheckin::StateOf(++day), ""));
        view.FindNode<Text>("dayNumText")->SetText(std::to_string(day));
        ShowReward(*view.FindNode("prize"), reward, "x");
    });
}

// Highlights the next goal.
void MonthlyCheckinWindow::SetupGoals() {
    const int count = UserData::Get().commonData.CountCheckedMonthlyDays();
    State next = State::Active;
    goals.Show(MonthlyCheckin::Data().thresholds, [&](Node& view, const MonthlyCheckinThreshold& goal) {
        const bool isReached = count >= goal.days;
        view.ShowState(boost::describe::enum_to_string(isReached ? State::Activated : next, ""));
        if (!isReached) next = State::Future;
        view.FindNode<Text>("dayText")->SetText(
            Localization::Translate("TXT_REWARD_DAYS", {std::to_string(goal.days)}));
        ShowReward(view, goal.reward, "x");
    });
    goalsProgressText->SetText(fmt::format("{}/{}", count, MonthlyCheckin::DaysInMonth()));
    progressBar->SetFilled(static_cast<float>(count) / static_cast<float>(MonthlyCheckin::DaysInMonth()));
}

void MonthlyCheckinWindow::SetupButtons() {
    const MonthlyCheckinDataContainer data = MonthlyCheckin::Data();
    const bool canClaim = MonthlyCheckin::CanClaimToday();
    const bool canRecover = MonthlyCheckin::CanRecoverYesterday();
    const bool hasReward = MonthlyCheckin::Today() <= static_cast<int>(data.rewards.size());
    claimButton->SetActive(hasReward && !canRecover);
    claimButton->SetEnabled(canClaim);
    claimButton->SetText(Localization::Translate(canClaim ? "BTN_CLAIM" : "BTN_CLAIMED"));
    recoverContainer->SetActive(canRecover);
    freeRecoverButton->SetActive(!SubscriptionService::Get().GetOfferedKey().empty());
    recoverButton->FindNode("stub")->SetActive(!IsMember());
    recoverButton->FindNode<Text>("price")->SetText(std::to_string(data.missedDayPrice));
}

void MonthlyCheckinWindow::SnapTo() {
    Stage::Get().LayOut();
    scrollRect->SetOffset(scrollRect->Limit() * static_cast<float>(MonthlyCheckin::Today()) /
                          static_cast<float>(MonthlyCheckin::DaysInMonth()));
}

// --- The row in the library ------------------------------------------------------------------------------------------

void MonthlyCheckinCard::OnCreated() {
    Root().SetActive(MonthlyCheckin::IsOn());
    if (!MonthlyCheckin::IsOn()) return;
    UpdateText();
    Localization::Get().Localized.Connect(this, &MonthlyCheckinCard::UpdateText);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &MonthlyCheckinCard::UpdateText);
    button->Tapped.Connect(this, [] { WindowsManager::OpenWindow<MonthlyCheckinWindow>(GetScreenPath()); });
}

void MonthlyCheckinCard::UpdateText() {
    label->SetText(Localization::Translate("TXT_CHECKIN_CARD", {MonthlyCheckin::MonthName()}));
}

}  // namespace Quenvel
