#include "engagement/challenges/challenge_views.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_kinds.h"
#include "engagement/challenges/challenge_texts.h"
#include "engine/motion/motion.h"
#include "ui/localization/localization.h"
#include "ui/reminders/enable_notification_window.h"
#include "ui/reminders/notifications_service.h"

namespace Quenvel {

namespace {

ChallengesService& Challenges() { return ChallengesService::Get(); }

}  // namespace

// --- A row -----------------------------------------------------------------------------------------------------------

void NewChallengeView::OnCreated() {
    adButton->Tapped.Connect(this, &NewChallengeView::WatchAd);
    button->Tapped.Connect(this, [] {
        WindowsManager::OpenWindow<EnableNotificationWindow>(GetScreenPath(), ChallengesService::CheckNotifications);
    });
    collectBut->Tapped.Connect(this, [this] {
        collectBut->SetEnabled(false);
        stars->SetActive(false);
        stars->SetActive(true);  // starts their animation again
        if (collect) collect(ref, *collectBut);
    });
}

void NewChallengeView::Setup(ChallengeRef newRef, Collect onCollect) {
    ref = newRef;
    collect = std::move(onCollect);
    Refresh();
}

void NewChallengeView::Refresh() {
    const NewChallenge* const challenge = Challenges().Find(ref);
    if (!challenge) return;
    Root().ShowState(challenge->RewardReceived ? "Passive" : challenge->IsCompleted() ? "Active" : "Progress");
    collectBut->SetEnabled(true);
    ShowProgress(*challenge);
    prize->SetVisible(!challenge->Rewards.empty());
    if (prize->IsVisible()) ShowReward(*prize, challenge->Rewards.front(), "");
    ShowActionButtons(*challenge);
}

void NewChallengeView::ShowProgress(const NewChallenge& challenge) {
    // The target of this type is a number of hours, which isn't shown: the progress is 0 or 1.
    const bool isSingleStep = challenge.Type == ChallengeType::ComeBackToTheGame;
    const int all = isSingleStep ? 1 : challenge.TargetPointsCount;
    const int done = isSingleStep ? challenge.IsCompleted() : std::min(challenge.CurrentPointsCount, all);
    descriptionLabel->SetText(challenge.Type == ChallengeType::Milestone
                                  ? Localization::Translate("TXT_CHALLENGE_MILESTONE", {std::to_string(all)})
                                  : ChallengeTexts::GetDescription(challenge, challenge.TargetPointsCount));
    progressBar->SetFilled(all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 1);
    progressLabel->SetText(fmt::format("{} / {}", done, all));
    challengeImg->ShowState(boost::describe::enum_to_string(challenge.Type, ""));
}

void NewChallengeView::ShowActionButtons(const NewChallenge& challenge) {
    adButton->SetActive(challenge.Type == ChallengeType::WatchRewardedAd && !challenge.IsCompleted() &&
                        RemoteConfigProvider::IsEnabled(keys::EnableAdsAllIn) && AdsService::Get().IsRewardedAdReady());
    button->SetActive(challenge.Type == ChallengeType::PushNotificationAllowed && !challenge.IsCompleted() &&
                      !NotificationsService::Get().AreNotificationsAllowed());
}

// The ads service counts the point. The button comes back as soon as the next ad is ready.
void NewChallengeView::WatchAd() {
    static const auto refreshWhenNextAdIsReady = [](Ref<NewChallengeView> row) -> Task<> {
        co_await Until([] { return AdsService::Get().IsRewardedAdReady(); });
        if (row) row->Refresh();
    };
    const auto watched = [row = Ref(this)](bool isWatched) {
        if (!isWatched) return;
        EventsManager::Get().Publish(ChallengesProgressChangedEvent());
        if (row) row->Run(refreshWhenNextAdIsReady(row));
    };
    AdsService::Get().ShowRewardedAd(watched, GetScreenPath(), "challenge", AdPlacement::None);
}

// --- A chest ---------------------------------------------------------------------------------------------------------

void MilestoneChallenge::OnCreated() {
    Root().Tapped.Connect(this, [this] {
        if (const NewChallenge* const due = Challenges().Find(ref); due && due->CanCollectReward())
            collect(ref, Root());
    });
}

void MilestoneChallenge::Setup(ChallengeRef newRef, NewChallengeView::Collect onCollect) {
    ref = newRef;
    collect = std::move(onCollect);
    const NewChallenge& challenge = *Challenges().Find(ref);
    amountLabel->SetText(std::to_string(challenge.TargetPointsCount));
    buttonImage->Find<Motion>()->SetEnabled(challenge.CanCollectReward());
    Root().ShowState(challenge.RewardReceived ? "taken" : challenge.IsCompleted() ? "reached" : "waiting");
}

// --- A category ------------------------------------------------------------------------------------------------------

void ChallengesV2CategoryView::OnCreated() {
    if (!subscribeButton.Exists()) return;
    SubscriptionService& memberships = SubscriptionService::Get();
    subscribeButton->Tapped.Connect(this, [&memberships] {
        memberships.OpenSubscriptionWindow(SubscriptionPlacement::Challenges, GetScreenPath(), [] {});
    });
    memberships.AccessChanged.Connect(this, [this](AccessKind kind, bool) {
        if (kind == AccessKind::PremiumAccess) ShowCover();
    });
}

void ChallengesV2CategoryView::Init(ChallengesCategory newCategory, NewChallengeView::Collect onCollect) {
    category = newCategory;
    collect = std::move(onCollect);
    BuildRows();
}

void ChallengesV2CategoryView::BuildRows() {
    const ChallengesCategoryHolder* const holder = Challenges().Find(category);
    if (!holder) return;
    const std::vector<std::size_t> chests = FindChests();
    std::vector<std::size_t> rowIndexes = holder->GetSortedChallenges();
    std::erase_if(rowIndexes, [&chests](std::size_t index) { return std::ranges::count(chests, index) > 0; });
    rows.Show(rowIndexes, [this](NewChallengeView& row, std::size_t index) { row.Setup({category, index}, collect); });
    ShowMilestones();
    ShowCover();
    ShowTimer();
}

// Keeps the order of the rows, unless the number of challenges has changed.
void ChallengesV2CategoryView::RefreshRows() {
    const ChallengesCategoryHolder* const holder = Challenges().Find(category);
    if (!holder || rows.Count() + FindChests().size() != holder->CurrentChallenges().size()) return BuildRows();
    for (std::size_t i = 0; i < rows.Count(); ++i) rows[i].Refresh();
    ShowMilestones();
    ShowTimer();  // another device may have started the next list
}

void ChallengesV2CategoryView::ShowTimer() {
    const ChallengesCategoryHolder& holder = *Challenges().Find(category);
    const std::optional<DateTime> end = holder.ChallengesExpireDate();
    timer->SetActive(end && !holder.IsChallengesExpired());  // the next list may take a few seconds to start
    if (end) timerText->StartCountdownTo(*end, [] { Challenges().RefreshChallenges(); });
}

// The milestones for which the layout has a chest on the track. All others are shown as rows.
std::vector<std::size_t> ChallengesV2CategoryView::FindChests() {
    std::vector<std::size_t> indexes;
    if (!milestones.Exists()) return indexes;
    const std::vector<NewChallenge*> all = Challenges().Find(category)->CurrentChallenges();
    for (std::size_t index = 0; index < all.size(); ++index)
        if (all[index]->Type == ChallengeType::Milestone &&
            milestones->FindNode(fmt::format("milestone{}", indexes.size() + 1)))
            indexes.push_back(index);
    return indexes;
}

// Places the chests on the track according to their targets.
void ChallengesV2CategoryView::ShowMilestones() {
    const ChallengesCategoryHolder* const holder = Challenges().Find(category);
    if (!milestones.Exists() || !holder) return;
    constexpr float last = 0.9f;  // the position of the farthest chest
    constexpr float width = 896;
    const std::vector<NewChallenge*> all = holder->CurrentChallenges();
    const std::vector<std::size_t> indexes = FindChests();
    float farthest = 1;
    for (const std::size_t index : indexes)
        farthest = std::max(farthest, static_cast<float>(all[index]->TargetPointsCount));
    milestones->SetActive(!indexes.empty());
    float points = 0;
    for (std::size_t number = 0; Node* const chest = milestones->FindNode(fmt::format("milestone{}", number + 1));
         ++number) {
        chest->SetActive(number < indexes.size());
        if (number >= indexes.size()) continue;
        const NewChallenge& challenge = *all[indexes[number]];
        points = std::max(points, static_cast<float>(challenge.CurrentPointsCount));
        const float at = last * static_cast<float>(challenge.TargetPointsCount) / farthest;
        chest->ChangeRules().shift.x = width * at - chest->Rules().w.units / 2;
        As<MilestoneChallenge>(*chest)->Setup({category, indexes[number]}, collect);
    }
    milestones->FindNode<ProgressBar>("progressBar")->SetFilled(points >= farthest ? 1 : last * points / farthest);
}

void ChallengesV2CategoryView::ShowCover() {
    Root().ShowState(ChallengesService::IsCovered(category) ? "covered" : "open");
}

}  // namespace Quenvel
