#include "engagement/challenges/challenges_top_bar.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/sections.h"
#include "core/events/events_manager.h"
#include "core/scenes/scenes_service.h"
#include "engagement/achievements/achievement_service.h"
#include "engagement/achievements/achievements_windows.h"
#include "engagement/challenges/challenge_texts.h"
#include "engagement/challenges/challenges_service.h"
#include "engagement/offers_window.h"
#include "engine/view/toggle.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

struct ChallengesTopBar::Target {
    const char* button;
    std::string_view section;  // for analytics; empty for the challenges, whose window sends its own event
    DefaultWindow& (*open)(std::string source);
};

namespace {
std::string SectionOf(const DefaultWindow& page) {
    return dynamic_cast<const AchievementsWindow*>(&page) ? "Achievements" : page.analyticName;
}
}  // namespace

const ChallengesTopBar::Target ChallengesTopBar::targets[] = {
    {"challengesButton", "",
     [](std::string source) -> DefaultWindow& {
         return ChallengesService::Get().OpenChallengesWindow(std::move(source));
     }},
    {"achievementsButton", "Achievements",
     [](std::string source) -> DefaultWindow& {
         return WindowsManager::OpenWindow<AchievementsWindow>(std::move(source));
     }},
    {"rewardsButton", "Rewards",
     [](std::string source) -> DefaultWindow& { return WindowsManager::OpenWindow<OffersWindow>(std::move(source)); }}};

void ChallengesTopBar::OnCreated() {
    const Node& head = static_cast<Node&>(Object());
    const bool isReading = ScenesService::IsGameSceneActive();
    head.FindNode("closeButton")->SetActive(isReading);
    bool hasBar = false;
    for (const auto& [name, isShown] :
         {std::pair{"topBar", !isReading && AchievementService::FeatureEnabled()}, {"readingBar", isReading}}) {
        Node* const bar = head.FindNode(name);
        if (!bar) continue;
        bar->SetActive(isShown);
        hasBar = hasBar || isShown;
        for (const Target& target : targets)
            if (Toggle* const button = bar->FindNode<Toggle>(target.button))
                button->Changed.Connect(this, [this, &target](bool) { GoTo(target); });
    }
    head.FindNode("bars")->SetActive(hasBar);
}

// The next page takes over the callback that this page would call when it closes.
void ChallengesTopBar::GoTo(const Target& target) {
    DefaultWindow& before = *Object().FindInParents<DefaultWindow>();
    const std::string place(ChallengeTexts::SectionName());
    const std::string source = target.section.empty()               ? SectionOf(before)
                               : ScenesService::IsGameSceneActive() ? "Story/" + place
                                                                    : place;
    if (!target.section.empty()) AnalyticsSender::SendEvent(events::SectionShown2(target.section, source));
    std::function<void()> closed = std::exchange(before.onClosed, {});
    before.Close();
    DefaultWindow& next = target.open(source);
    next.onClosed = std::move(closed);
    EventsManager::Get().Publish(MenuPageReplacedEvent{&next});
}

bool ChallengePointer::IsDue() {
    return ChallengesService::Get().HasRewardToCollect() || AchievementService::Get().IsAnyMilestoneToCollect();
}

}  // namespace Quenvel
