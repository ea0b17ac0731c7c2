#include "engagement/challenges/challenges_windows.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "analytics/events/sections.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "engagement/challenges/challenge_texts.h"
#include "ui/localization/localization.h"
#include "ui/motion/flight_target.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"

namespace Quenvel {

namespace {

ChallengesService& Challenges() { return ChallengesService::Get(); }

// The layout's element for each category.
constexpr struct {
    ChallengesCategory category;
    const char* element;
} blocks[] = {
    {ChallengesCategory::OnboardingSet, "challengesView"}, {ChallengesCategory::RegularSet, "challengesView"},
    {ChallengesCategory::Premium, "premiumCategoryView"},  {ChallengesCategory::Daily, "dailyCategoryView"},
    {ChallengesCategory::Weekly, "weeklyCategoryView"},    {ChallengesCategory::Onboarding, "onboardingCategoryView"}};

}  // namespace

DefaultWindow& ChallengesService::OpenChallengesWindow(std::string source, std::function<void()> onClosed) {
    RefreshChallenges();
    if (usesSets) return WindowsManager::OpenWindow<NewChallengesWindow>(std::move(source), std::move(onClosed));
    return WindowsManager::OpenWindow<ChallengesV2Window>(std::move(source), std::move(onClosed));
}

NewChallengesWindow::NewChallengesWindow() : DefaultWindow(std::string(ChallengeTexts::SectionName())) {}

void NewChallengesWindow::OnCreated() {
    Challenges().RefreshChallenges();
    BuildViews();
    Challenges().ListsReplaced.Connect(this, &NewChallengesWindow::BuildViews);
    EventsManager::Get().Subscribe<ChallengesProgressChangedEvent>(this, &NewChallengesWindow::RefreshViews);
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &NewChallengesWindow::RefreshViews);
    if (ScenesService::IsGameSceneActive()) viewport->ChangeRules().bottom = 48;  // there is no tab bar below
}

void NewChallengesWindow::OnStarted() {
    const bool isNew = ChallengeTexts::AreOnboardingChallengesActive();
    AnalyticsSender::SendEvent(events::ScreenShown({.name = isNew ? "onboarding_challenge" : "challenge"}));
    if (ScenesService::IsGameSceneActive()) AnalyticsSender::SendEvent(events::SectionShown2(analyticName, source));
    ChallengesService::CheckNotifications();
    GameManager::Get().PauseChanged.Connect(this, [](bool isPaused) {
        if (!isPaused) ChallengesService::CheckNotifications();
    });
}

void NewChallengesWindow::BuildViews() {
    titleText->SetText(Localization::Translate(
        ChallengeTexts::AreOnboardingChallengesActive() ? "TXT_CHALLENGES_FIRST_DAYS" : "TXT_CHALLENGES_TODAY"));
    views.clear();
    for (const auto& [category, element] : blocks) {
        Node* const block = Root().FindNode(element);
        const bool isRunning = Challenges().Find(category) != nullptr;
        if (!block || (!isRunning && std::string_view(element) == "challengesView")) continue;
        block->SetActive(isRunning);
        if (!isRunning) continue;
        ChallengesV2CategoryView& view = *As<ChallengesV2CategoryView>(*block);
        view.Init(category, [this](ChallengeRef ref, const Node& from) { Collect(ref, from); });
        views.emplace_back(view);
    }
}

void NewChallengesWindow::RefreshViews() {
    for (const Ref<ChallengesV2CategoryView>& view : views)
        if (view) view->RefreshRows();
}

// The reward is given before its animation starts, so it isn't lost if the player leaves early.
void NewChallengesWindow::Collect(ChallengeRef ref, const Node& from) {
    const NewChallenge* const challenge = Challenges().Find(ref);
    if (!challenge || !challenge->CanCollectReward()) return RefreshViews();
    SoundManager::Get().Player.PlaySfx("small_bell");
    const bool isSingle = challenge->Rewards.size() == 1;
    const bool isTicket = isSingle && challenge->Rewards.front().type == RewardType::Ticket;
    const bool isDiamond = isSingle && challenge->Rewards.front().type == RewardType::Diamond;
    Node* const target = isTicket || isDiamond ? FindFlightTarget(isTicket ? "tickets" : "diamonds") : nullptr;
    const Rect start = from.OnStage();
    Challenges().GiveReward(ref, RewardSource::Challenge);
    RefreshViews();
    if (target) Fly(isTicket ? "interface/ticket" : "interface/diamond", start, target->OnStage(), {});
}

}  // namespace Quenvel
