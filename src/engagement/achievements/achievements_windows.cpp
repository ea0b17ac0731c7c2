#include "engagement/achievements/achievements_windows.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/sections.h"
#include "analytics/screen_path.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/rewards/reward_factory.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"

namespace Quenvel {

namespace {
AchievementService& Achievements() { return AchievementService::Get(); }
}  // namespace

// --- A stamp ---------------------------------------------------------------------------------------------------------

void AchievementView::OnCreated() {
    Root().Tapped.Connect(this, [this] {
        if (!WindowsManager::IsWindowOpen<AchievementDetailsWindow>())
            WindowsManager::OpenWindow<AchievementDetailsWindow>(data, GetScreenPath());
    });
}

void AchievementView::SetupView(const Achievement& achievement) {
    data = achievement;
    Root().ShowState(boost::describe::enum_to_string(achievement.Type, ""));
    const bool isReached = achievement.GetStatus() != AchievementStatus::Incomplete;  // at least the first goal
    Root().ShowState(isReached ? "near" : "far");
    title->SetText(TitleOf(achievement, achievement.GetNextMilestone()));
    ribbon->SetActive(isReached);
    hearts->SetActive(!achievement.GetMilestonesToCollect().empty());
}

std::string AchievementView::TitleOf(const Achievement& achievement, int goal) {
    return Localization::Translate(achievement.Title + (goal > 1 ? "_MANY" : ""), {std::to_string(goal)});
}

// --- The album -------------------------------------------------------------------------------------------------------

void AchievementsWindow::OnCreated() {
    SetupAchievements();
    EventsManager::Get().Subscribe<NewDayEvent>(this, &AchievementsWindow::SetupAchievements);
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &AchievementsWindow::SetupAchievements);
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow* top) {
        if (top == this) SetupAchievements();
    });
}

void AchievementsWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::SectionShown2(analyticName, GetScreenPath()));
}

void AchievementsWindow::SetupAchievements() {
    views.Show(Achievements().GetData(),
               [](AchievementView& view, const Achievement& achievement) { view.SetupView(achievement); });
}

// --- The details -----------------------------------------------------------------------------------------------------

void AchievementDetailsWindow::OnCreated() {
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &AchievementDetailsWindow::HandleParameters);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &AchievementDetailsWindow::HandleParameters);
    claimButton->Tapped.Connect(this, [this] {
        if (parameters.GetMilestonesToCollect().empty()) return Close();
        SoundManager::Get().Player.PlaySfx("stamp");
        Achievements().GiveReward(parameters);
        HandleParameters();
    });
}

void AchievementDetailsWindow::HandleParameters() {
    if (parameters.Milestones.empty()) return Close();
    achievementView->SetupView(parameters);
    CreateRewards();
    SetupButton();
    const int last = parameters.Milestones.back().Goal;
    progressBar->SetFilled(static_cast<float>(parameters.GetProgress()) / static_cast<float>(std::max(1, last)));
    progressText->SetText(fmt::format("{}/{}", parameters.GetProgress(), last));
}

void AchievementDetailsWindow::CreateRewards() {
    struct Item {
        int goal;
        MilestoneRewardStatus status;
        Reward reward;
    };
    std::vector<Item> items;
    for (int i = 0; i < static_cast<int>(parameters.Milestones.size()); ++i) {
        const Milestone& milestone = parameters.Milestones[static_cast<std::size_t>(i)];
        for (const auto& [type, amount] : milestone.Rewards)
            items.push_back({milestone.Goal, parameters.GetRewardStatus(i),
                             type == AchievementRewardType::Heart ? RewardFactory::CreateDiamonds(amount)
                                                                  : RewardFactory::CreateTickets(amount)});
    }
    const std::string type = ToUpper(boost::describe::enum_to_string(parameters.Type, ""));
    rewards.Show(items, [&type](Node& view, const Item& item) {
        view.ShowState(boost::describe::enum_to_string(item.status, ""));
        view.FindNode<Text>("goalText")
            ->SetText(Localization::Translate("TXT_GOAL_" + type + (item.goal > 1 ? "_MANY" : ""),
                                              {std::to_string(item.goal)}));
        ShowReward(*view.FindNode("prize"), item.reward, "");
    });
}

// The button collects the rewards that are due. If there are none, it closes the window.
void AchievementDetailsWindow::SetupButton() {
    const bool canClaim = !parameters.GetMilestonesToCollect().empty();
    claimButton->ShowState(canClaim ? "collect" : "close");
    claimButton->SetText(Localization::Translate(canClaim ? "BTN_CLAIM" : "TXT_CLOSE"));
}

}  // namespace Quenvel
