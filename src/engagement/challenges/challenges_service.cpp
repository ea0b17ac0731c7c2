#include "engagement/challenges/challenges_service.h"

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "engagement/challenges/challenge_texts.h"
#include "ui/reminders/notifications_service.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/events.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

ChallengesData& Data() { return UserData::Get().newChallengesData; }

// A running set is kept until its end, even if categories were switched on in the meantime.
bool IsSetRunning() {
    const auto current =
        Data().tutorChallangesFinished ? ChallengesCategory::RegularSet : ChallengesCategory::OnboardingSet;
    const ChallengesCategoryHolder set(current);
    return set.ChallengesExpireDate() && !set.IsChallengesExpired() && !Data().newChallengesSave->empty();
}

constexpr ChallengesCategory regularCategories[] = {ChallengesCategory::Daily, ChallengesCategory::Weekly,
                                                    ChallengesCategory::Premium};

bool AreCategoriesConfigured() {
    return ChallengesCategoryHolder::IsConfigured(ChallengesCategory::Onboarding) ||
           std::ranges::any_of(regularCategories, ChallengesCategoryHolder::IsConfigured);
}

bool IsOnboarding(ChallengesCategory category) {
    return category == ChallengesCategory::OnboardingSet || category == ChallengesCategory::Onboarding;
}

int CountTasks(const ChallengesService::Categories& running, bool onlyFinished) {
    std::ptrdiff_t count = 0;
    for (const auto& holder : running)
        count += std::ranges::count_if(holder->CurrentChallenges(), [onlyFinished](const NewChallenge* challenge) {
            return challenge->Type != ChallengeType::Milestone &&
                   (!onlyFinished || challenge->IsCompleted() || challenge->RewardReceived);
        });
    return static_cast<int>(count);
}

Task<> Timeout(double seconds) { co_await RealSeconds(seconds); }

}  // namespace

ChallengesService::ChallengesService() {
    EventsManager::Get().Subscribe<ChallengeActionEvent>(this, &ChallengesService::OnAction);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &ChallengesService::RefreshChallenges);
    // The onboarding challenges may have ended on another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, [this](const PlayerDataMergedEvent&) {
        if (areCategoriesChosen) RefreshChallenges();
    });
}

// --- Running categories ----------------------------------------------------------------------------------------------

const ChallengesService::Categories& ChallengesService::Running() {
    if (!areCategoriesChosen) RefreshChallenges();
    return running;
}

void ChallengesService::ChooseCategories() {
    usesSets = IsSetRunning() || !AreCategoriesConfigured();
    const auto onboarding = usesSets ? ChallengesCategory::OnboardingSet : ChallengesCategory::Onboarding;
    const bool hadOnboarding = Data().tutorChallangesStarted && !ChallengeTexts::AreOnboardingChallengesActive();
    if (hadOnboarding || !ChallengesCategoryHolder::IsConfigured(onboarding)) return StartRegular();
    const bool isNew = Data().TryMarkTutorStarted();
    StartCategory(onboarding);
    if (isNew) running.front()->UpdateChallenges();
}

void ChallengesService::StartRegular() {
    running.clear();
    if (usesSets) return StartCategory(ChallengesCategory::RegularSet);
    for (const ChallengesCategory category : regularCategories)
        if (ChallengesCategoryHolder::IsConfigured(category)) StartCategory(category);
}

void ChallengesService::StartCategory(ChallengesCategory category) {
    ChallengesCategoryHolder& holder = *running.emplace_back(std::make_unique<ChallengesCategoryHolder>(category));
    holder.OnChallengeCompleted.Connect(
        this, [this, category](NewChallenge& challenge) { OnChallengeCompleted(challenge, category); });
    holder.ListReplaced.Connect(this, [this] { ListsReplaced.Raise(); });
}

// The onboarding challenges end when their time is over or all their rewards are collected. If they were removed from
// the configuration, they end together with the regular list that runs instead.
bool ChallengesService::IsOnboardingOver() const {
    if (running.empty()) return false;
    const ChallengesCategoryHolder& first = *running.front();
    const bool isActive = ChallengeTexts::AreOnboardingChallengesActive();
    if (!IsOnboarding(first.category)) return isActive && first.IsChallengesExpired();
    const std::vector<NewChallenge*> all = first.CurrentChallenges();
    return !isActive || first.IsChallengesExpired() ||
           (!all.empty() && std::ranges::all_of(all, &NewChallenge::RewardReceived));
}

void ChallengesService::RefreshChallenges() {
    if (!std::exchange(areCategoriesChosen, true)) ChooseCategories();
    const auto isOver = [](const auto& holder) {
        return holder->IsChallengesExpired() && !holder->CurrentChallenges().empty();
    };
    if (std::ranges::none_of(running, isOver)) return UpdateLists();
    if (!std::exchange(isCatchingUp, true)) Run(EndLists());
}

// The player may have earned a reward on another device, or started the next list there. So the device gets the latest
// data first, but doesn't wait for long.
Task<> ChallengesService::EndLists() {
    constexpr double maxWait = 10;
    co_await NextFrame();  // the caller may be using the lists
    co_await FirstOf(CloudPlatformService::CatchUp(), Timeout(maxWait));
    UpdateLists();
    isCatchingUp = false;
}

void ChallengesService::UpdateLists() {
    // Gives the earned rewards first. The callback of the last one may already start the regular challenges. No offer
    // follows, because the player hasn't asked for the rewards and may be in the middle of a story.
    if (IsOnboardingOver())
        for (ChallengeRef ref{running.front()->category}; Find(ref); ++ref.index)
            GiveReward(ref, RewardSource::Unknown);
    if (IsOnboardingOver()) {
        StartRegular();
        Data().TryMarkFirstActivation();  // publishes an event, so the regular challenges must already run
        ListsReplaced.Raise();
    }
    if (std::exchange(isRefreshing, true)) return;
    for (const auto& holder : running) holder->UpdateChallenges();
    RestoreNotificationChallenge();
    isRefreshing = false;
}

void ChallengesService::CheckNotifications() {
    if (NotificationsService::Get().AreNotificationsAllowed())
        EventsManager::Get().Publish(ChallengeActionEvent{ChallengeType::PushNotificationAllowed});
}

// The reward for allowing notifications is given once per player. In later lists, the challenge is already done.
void ChallengesService::RestoreNotificationChallenge() {
    if (!Data().notificationChallengeCompleted) return;
    for (const auto& holder : running)
        for (NewChallenge* const challenge : holder->CurrentChallenges())
            if (challenge->Type == ChallengeType::PushNotificationAllowed) {
                challenge->TrySetPoints(challenge->TargetPointsCount);
                challenge->RewardReceived = true;
            }
}

ChallengesCategoryHolder* ChallengesService::Find(ChallengesCategory category) {
    const auto found = std::ranges::find(Running(), category, [](const auto& holder) { return holder->category; });
    return found == running.end() ? nullptr : found->get();
}

NewChallenge* ChallengesService::Find(ChallengeRef ref) {
    const ChallengesCategoryHolder* const holder = Find(ref.category);
    const std::vector<NewChallenge*> all = holder ? holder->CurrentChallenges() : std::vector<NewChallenge*>();
    return ref.index < all.size() ? all[ref.index] : nullptr;
}

// --- Progress --------------------------------------------------------------------------------------------------------

void ChallengesService::OnAction(const ChallengeActionEvent& event) {
    for (std::size_t i = 0; i < Running().size(); ++i) {
        ChallengesCategoryHolder& holder = *running[i];
        for (std::size_t index = 0; index < holder.CurrentChallenges().size(); ++index)
            if (NewChallenge& challenge = *holder.CurrentChallenges()[index]; challenge.Type == event.action)
                AddProgress(holder, challenge, event);
    }
}

void ChallengesService::AddProgress(ChallengesCategoryHolder& holder, NewChallenge& challenge,
                                    const ChallengeActionEvent& event) {
    const bool countsBooks = event.action == ChallengeType::ReadChapterInBooks;
    const bool isPointAdded = countsBooks ? challenge.TryAddChapter(event.bookId) : challenge.TryAddPoint();
    if (isPointAdded || countsBooks) holder.SaveChallenges();
    if (isPointAdded && challenge.CanCollectReward()) return OnChallengeCompleted(challenge, holder.category);
    // New players see the message again, until they have found the button that leads to the reward.
    if (!isPointAdded && event.action == ChallengeType::ChangeOutfit && challenge.CanCollectReward() &&
        RemoteConfigProvider::IsEnabled(keys::EnableOnboardingChallengesTutorial) && Data().firstClothBought &&
        !Data().tutorButtonShown)
        CompletedWhileReading.Raise(challenge);
}

void ChallengesService::OnChallengeCompleted(const NewChallenge& challenge, ChallengesCategory category) {
    using enum ChallengeType;
    const NewChallenge completed = challenge;
    ChallengeTexts::SendStatusEvent(completed, "completed");
    EventsManager::Get().Publish(NewChallengeEvent{completed});
    EventsManager::Get().Publish(ChallengesProgressChangedEvent());
    if (completed.Type == Milestone) return;
    EventsManager::Get().Publish(ChallengeActionEvent{Milestone});
    constexpr ChallengeType notAnnounced[] = {CompleteChapter, ComeBackToTheGame, WatchRewardedAd,
                                              PushNotificationAllowed};
    if (std::ranges::find(notAnnounced, completed.Type) == std::end(notAnnounced) &&
        ScenesService::IsGameSceneActive() && !IsCovered(category))
        CompletedWhileReading.Raise(completed);
}

// --- Rewards ---------------------------------------------------------------------------------------------------------

// If no membership is on sale, the challenges for members are open to everybody.
bool ChallengesService::IsCovered(ChallengesCategory category) {
    return category == ChallengesCategory::Premium && SubscriptionService::AreMembershipsOnSale() &&
           !SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess);
}

int ChallengesService::GetChallengesCount() { return CountTasks(Running(), false); }
int ChallengesService::GetFinishedChallengesCount() { return CountTasks(Running(), true); }

bool ChallengesService::HasRewardToCollect() {
    return std::ranges::any_of(Running(), [](const auto& holder) {
        return !IsCovered(holder->category) &&
               std::ranges::any_of(holder->CurrentChallenges(), &NewChallenge::CanCollectReward);
    });
}

// Lets the player see the reward fly to the wallet before an offer opens.
static Task<> WaitForFlight() { co_await Seconds(1); }

// Marks and gives the reward in the same frame, so that it is neither lost nor given twice.
void ChallengesService::GiveReward(ChallengeRef ref, RewardSource source) {
    NewChallenge* const challenge = Find(ref);
    if (!challenge || !challenge->CanCollectReward()) return;
    const std::vector<Reward> rewards = challenge->Rewards;
    const char* const sourceType =
        ChallengeTexts::AreOnboardingChallengesActive() ? "onboarding_challenge" : "challenge";
    const bool mayFly = source == RewardSource::Challenge && rewards.size() == 1;
    challenge->RewardReceived = true;
    if (challenge->Type == ChallengeType::PushNotificationAllowed) {
        Data().notificationChallengeCompleted.Set(true);
        RestoreNotificationChallenge();  // the other lists may contain it too
    }
    Find(ref.category)->SaveChallenges();
    RewardService::Get().GrantRewards(rewards, {.analytics = {sourceType, ChallengeTexts::Place(), ""},
                                                .once = Find(ref.category)->RewardKey(ref.index),
                                                .source = source,
                                                .motion = mayFly ? WaitForFlight : nullptr,
                                                .showWindow = rewards.size() > 1,
                                                .checkOnOffer = true,
                                                .done = [this] {
                                                    if (IsOnboardingOver()) RefreshChallenges();
                                                }});
    EventsManager::Get().Publish(ChallengesProgressChangedEvent());
}

}  // namespace Quenvel
