#include "engagement/challenges/challenges_service.h"

#include "core/config/remote_config_provider.h"
#include "core/events/game_events.h"
#include "core/game_core.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_service.h"
#include "engagement/challenges/challenge_texts.h"
#include "ui/reminders/notifications_service.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

ChallengesData& Data() { return UserData::Get().newChallengesData; }

// A player in the middle of a set keeps it, also when categories have come meanwhile.
bool IsSetRunning() {
    const auto current =
        Data().tutorChallangesFinished ? ChallengesCategory::UsualSet : ChallengesCategory::OnboardingSet;
    const ChallengesCategoryHolder set(current);
    return set.ChallengesExpireDate() && !set.IsChallengesExpired() && !Data().newChallengesSave->empty();
}

constexpr ChallengesCategory usualCategories[] = {ChallengesCategory::Premium, ChallengesCategory::Daily,
                                                  ChallengesCategory::Weekly};

bool AreCategoriesOn() {
    return ChallengesCategoryHolder::IsConfigured(ChallengesCategory::Onboarding) ||
           std::ranges::any_of(usualCategories, ChallengesCategoryHolder::IsConfigured);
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

}  // namespace

ChallengesService::ChallengesService() {
    GameCore::Events().Subscribe<ChallengeActionEvent>(this, &ChallengesService::OnAction);
}

// --- Which of them run -----------------------------------------------------------------------------------------------

const ChallengesService::Categories& ChallengesService::Running() {
    if (!isChosen) RefreshChallenges();
    return running;
}

void ChallengesService::ChooseCategories() {
    areSets = IsSetRunning() || !AreCategoriesOn();
    const auto ofNewPlayers = areSets ? ChallengesCategory::OnboardingSet : ChallengesCategory::Onboarding;
    const bool hadThem = Data().tutorChallangesStarted && !ChallengeTexts::AreOnboardingChallengesActive();
    if (hadThem || !ChallengesCategoryHolder::IsConfigured(ofNewPlayers)) return BeginUsual();
    const bool isNew = Data().TryMarkTutorStarted();
    Begin(ofNewPlayers);
    if (isNew) running.front()->UpdateChallenges();
}

void ChallengesService::BeginUsual() {
    running.clear();
    if (areSets) return Begin(ChallengesCategory::UsualSet);
    for (const ChallengesCategory category : usualCategories)
        if (ChallengesCategoryHolder::IsConfigured(category)) Begin(category);
}

void ChallengesService::Begin(ChallengesCategory category) {
    ChallengesCategoryHolder& holder = *running.emplace_back(std::make_unique<ChallengesCategoryHolder>(category));
    holder.OnChallengeCompleted.Connect(
        this, [this, category](NewChallenge& challenge) { OnChallengeCompleted(challenge, category); });
    holder.ListReplaced.Connect(this, [this] { ListsReplaced.Raise(); });
}

// By time, or because everything is taken.
bool ChallengesService::IsOnboardingOver() const {
    if (running.empty() || !IsOnboarding(running.front()->category)) return false;
    const std::vector<NewChallenge*> all = running.front()->CurrentChallenges();
    return !ChallengeTexts::AreOnboardingChallengesActive() || running.front()->IsChallengesExpired() ||
           (!all.empty() && std::ranges::all_of(all, &NewChallenge::RewardReceived));
}

void ChallengesService::RefreshChallenges() {
    if (!std::exchange(isChosen, true)) ChooseCategories();
    if (IsOnboardingOver())  // what was earned in time is given, which may end them here already
        for (ChallengePlace place{running.front()->category}; Find(place); ++place.index) GiveReward(place, {});
    if (IsOnboardingOver()) {
        BeginUsual();
        Data().TryMarkFirstActivation();  // whoever hears of it finds the others in their place
        ListsReplaced.Raise();
    }
    if (std::exchange(isRefreshing, true)) return;
    for (const auto& holder : running) holder->UpdateChallenges();
    RestoreNotificationChallenge();
    isRefreshing = false;
}

void ChallengesService::CheckNotifications() {
    if (GameServices::Get<NotificationsService>().AreNotificationsAllowed())
        GameCore::Events().Publish(ChallengeActionEvent{ChallengeType::PushNotificationAllowed});
}

// Its reward comes once for each player, though later lists may hold the challenge again.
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

NewChallenge* ChallengesService::Find(ChallengePlace place) {
    const ChallengesCategoryHolder* const holder = Find(place.category);
    const std::vector<NewChallenge*> all = holder ? holder->CurrentChallenges() : std::vector<NewChallenge*>();
    return place.index < all.size() ? all[place.index] : nullptr;
}

// --- What counts -----------------------------------------------------------------------------------------------------

void ChallengesService::OnAction(const ChallengeActionEvent& event) {
    for (std::size_t i = 0; i < Running().size(); ++i) {
        ChallengesCategoryHolder& holder = *running[i];
        for (std::size_t place = 0; place < holder.CurrentChallenges().size(); ++place)
            if (NewChallenge& challenge = *holder.CurrentChallenges()[place]; challenge.Type == event.action)
                Count(holder, challenge, event);
    }
}

void ChallengesService::Count(ChallengesCategoryHolder& holder, NewChallenge& challenge,
                              const ChallengeActionEvent& event) {
    const bool isOfBooks = event.action == ChallengeType::ReadChapterInBooks;
    const bool hasPoint = isOfBooks ? challenge.TryAddChapter(event.bookId) : challenge.TryAddPoint();
    if (hasPoint || isOfBooks) holder.SaveChallenges();
    if (hasPoint && challenge.CanCollectReward()) return OnChallengeCompleted(challenge, holder.category);
    // New players are told again, until they have found the button that leads to their reward.
    if (!hasPoint && event.action == ChallengeType::ChangeOutfit && challenge.CanCollectReward() &&
        RemoteConfigProvider::IsEnabled(keys::EnableOnboardingChallengesTutorial) && Data().firstClothBought &&
        !Data().tutorButtonShown)
        CompletedWhileReading.Raise(challenge);
}

void ChallengesService::OnChallengeCompleted(const NewChallenge& challenge, ChallengesCategory category) {
    using enum ChallengeType;
    const NewChallenge completed = challenge;
    ChallengeTexts::SendStatusEvent(completed, "completed");
    GameCore::Events().Publish(NewChallengeEvent{completed});
    GameCore::Events().Publish(ChallengesProgressChangedEvent());
    if (completed.Type == Milestone) return;
    GameCore::Events().Publish(ChallengeActionEvent{Milestone});
    constexpr ChallengeType quiet[] = {CompleteChapter, ComeBackToTheGame, WatchRewardedAd, PushNotificationAllowed};
    if (std::ranges::find(quiet, completed.Type) == std::end(quiet) && ScenesService::IsGameSceneActive() &&
        !IsCovered(category))
        CompletedWhileReading.Raise(completed);
}

// --- What there is to take -------------------------------------------------------------------------------------------

// While there is no membership to be had, they are open to all.
bool ChallengesService::IsCovered(ChallengesCategory category) {
    return category == ChallengesCategory::Premium && SubscriptionService::HasOffer() &&
           !GameServices::Get<SubscriptionService>().HasAccess(AccessKind::PremiumAccess);
}

int ChallengesService::GetChallengesCount() { return CountTasks(Running(), false); }
int ChallengesService::GetFinishedChallengesCount() { return CountTasks(Running(), true); }

bool ChallengesService::HasRewardToCollect() {
    return std::ranges::any_of(Running(), [](const auto& holder) {
        return !IsCovered(holder->category) &&
               std::ranges::any_of(holder->CurrentChallenges(), &NewChallenge::CanCollectReward);
    });
}

// Marked and given in one frame.
void ChallengesService::GiveReward(ChallengePlace place, std::function<void()> done) {
    NewChallenge* const challenge = Find(place);
    if (!challenge || !challenge->CanCollectReward()) return;
    const std::vector<Reward> rewards = challenge->Rewards;
    const char* const source = ChallengeTexts::AreOnboardingChallengesActive() ? "onboarding_challenge" : "challenge";
    if (challenge->Type == ChallengeType::PushNotificationAllowed) Data().notificationChallengeCompleted.Set(true);
    challenge->RewardReceived = true;
    Find(place.category)->SaveChallenges();
    GameServices::Get<RewardService>().GrantRewards(rewards, {.analytics = {source, ChallengeTexts::Place(), ""},
                                                              .once = Find(place.category)->NameOf(place.index),
                                                              .source = RewardSource::Challenge,
                                                              .showWindow = rewards.size() > 1,
                                                              .checkOnOffer = true,
                                                              .done = [this, done = std::move(done)] {
                                                                  if (done) done();
                                                                  if (IsOnboardingOver()) RefreshChallenges();
                                                              }});
    GameCore::Events().Publish(ChallengesProgressChangedEvent());
}

}  // namespace Quenvel
