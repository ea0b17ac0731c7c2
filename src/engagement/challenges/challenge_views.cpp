#include "engagement/challenges/challenge_views.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/game_events.h"
#include "core/game_core.h"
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

ChallengesService& Challenges() { return GameServices::Get<ChallengesService>(); }

}  // namespace

// --- A row -----------------------------------------------------------------------------------------------------------

void NewChallengeView::OnCreated() {
    adButton->Tapped.Connect(this, &NewChallengeView::WatchAd);
    button->Tapped.Connect(this, [] {
        WindowsManager::OpenWindow<EnableNotificationWindow>(GetScreenPath(), ChallengesService::CheckNotifications);
    });
    collectBut->Tapped.Connect(this, [this] {
        collectBut->SetEnabled(false);
        if (collect) collect(place, *collectBut);
    });
}

void NewChallengeView::Setup(ChallengePlace itsPlace, Collect itsCollect) {
    place = itsPlace;
    collect = std::move(itsCollect);
    Refresh();
}

void NewChallengeView::Refresh() {
    const NewChallenge* const challenge = Challenges().Find(place);
    if (!challenge) return;
    Root().ShowState(challenge->RewardReceived ? "Passive" : challenge->IsCompleted() ? "Active" : "Progress");
    collectBut->SetEnabled(true);
    ShowProgress(*challenge);
    prize->SetVisible(!challenge->Rewards.empty());
    if (prize->IsVisible()) ShowReward(*prize, challenge->Rewards.front());
    ShowWaysOn(*challenge);
}

void NewChallengeView::ShowProgress(const NewChallenge& challenge) {
    // Hours are no steps: one comes back or doesn't.
    const bool isOneStep = challenge.Type == ChallengeType::ComeBackToTheGame;
    const int all = isOneStep ? 1 : challenge.TargetPointsCount;
    const int done = isOneStep ? challenge.IsCompleted() : std::min(challenge.CurrentPointsCount, all);
    descriptionLabel->SetText(challenge.Type == ChallengeType::Milestone
                                  ? Localization::Translate("TXT_CHALLENGE_MILESTONE", {std::to_string(all)})
                                  : ChallengeTexts::GetDescription(challenge, challenge.TargetPointsCount));
    progressBar->SetFilled(all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 1);
    progressLabel->SetText(fmt::format("{} / {}", done, all));
    challengeImg->ShowState(boost::describe::enum_to_string(challenge.Type, ""));
}

void NewChallengeView::ShowWaysOn(const NewChallenge& challenge) {
    adButton->SetActive(challenge.Type == ChallengeType::WatchRewardedAd && !challenge.IsCompleted() &&
                        RemoteConfigProvider::IsEnabled(keys::EnableAdsAllIn) &&
                        GameServices::Get<AdsService>().IsRewardedAdReady());
    button->SetActive(challenge.Type == ChallengeType::PushNotificationAllowed && !challenge.IsCompleted() &&
                      !GameServices::Get<NotificationsService>().AreNotificationsAllowed());
}

// The point comes with the advertisement, the next one after a moment.
void NewChallengeView::WatchAd() {
    static const auto offerNext = [](Ref<NewChallengeView> row) -> Task<> {
        co_await Until([] { return GameServices::Get<AdsService>().IsRewardedAdReady(); });
        if (row) row->Refresh();
    };
    const auto watched = [row = Ref(this)](bool isWatched) {
        if (!isWatched) return;
        GameCore::Events().Publish(ChallengesProgressChangedEvent());
        if (row) row->Run(offerNext(row));
    };
    GameServices::Get<AdsService>().ShowRewardedAd(watched, GetScreenPath(), "challenge", AdPlacement::None);
}

// --- A chest ---------------------------------------------------------------------------------------------------------

void MilestoneChallenge::OnCreated() {
    Root().Tapped.Connect(this, [this] {
        if (const NewChallenge* const due = Challenges().Find(place); due && due->CanCollectReward())
            collect(place, Root());
    });
}

void MilestoneChallenge::Setup(ChallengePlace itsPlace, NewChallengeView::Collect itsCollect) {
    place = itsPlace;
    collect = std::move(itsCollect);
    const NewChallenge& challenge = *Challenges().Find(place);
    amountLabel->SetText(std::to_string(challenge.TargetPointsCount));
    buttonImage->Find<Motion>()->SetEnabled(challenge.CanCollectReward());
    Root().ShowState(challenge.RewardReceived ? "taken" : challenge.IsCompleted() ? "reached" : "waiting");
}

// --- A category ------------------------------------------------------------------------------------------------------

void ChallengesV2CategoryView::OnCreated() {
    if (!subscribeButton.Exists()) return;
    SubscriptionService& memberships = GameServices::Get<SubscriptionService>();
    subscribeButton->Tapped.Connect(this, [&memberships] {
        memberships.OpenSubscriptionWindow(SubscriptionPlacement::Challenges, GetScreenPath(), [] {});
    });
    memberships.AccessChanged.Connect(this, [this](AccessKind kind, bool) {
        if (kind == AccessKind::PremiumAccess) ShowCover();
    });
}

void ChallengesV2CategoryView::Init(ChallengesCategory itsCategory, NewChallengeView::Collect itsCollect) {
    category = itsCategory;
    collect = std::move(itsCollect);
    BuildRows();
}

void ChallengesV2CategoryView::BuildRows() {
    const ChallengesCategoryHolder* const holder = Challenges().Find(category);
    if (!holder) return;
    const std::vector<std::size_t> chests = FindChests();
    std::vector<std::size_t> usual = holder->GetSortedChallenges();
    std::erase_if(usual, [&chests](std::size_t place) { return std::ranges::count(chests, place) > 0; });
    rows.Show(usual, [this](NewChallengeView& row, std::size_t place) { row.Setup({category, place}, collect); });
    ShowMilestones();
    ShowCover();

    const std::optional<DateTime> end = holder->ChallengesExpireDate();
    timer->SetActive(end.has_value());
    if (end) timerText->StartCountdownTo(*end, [] { Challenges().RefreshChallenges(); });
}

// In the order in which they stand, unless there are others now.
void ChallengesV2CategoryView::RefreshRows() {
    const ChallengesCategoryHolder* const holder = Challenges().Find(category);
    if (!holder || rows.Count() + FindChests().size() != holder->CurrentChallenges().size()) return BuildRows();
    for (std::size_t i = 0; i < rows.Count(); ++i) rows[i].Refresh();
    ShowMilestones();
}

// The milestones that have a place on the track. All others stand in rows.
std::vector<std::size_t> ChallengesV2CategoryView::FindChests() {
    std::vector<std::size_t> places;
    if (!milestones.Exists()) return places;
    const std::vector<NewChallenge*> all = Challenges().Find(category)->CurrentChallenges();
    for (std::size_t place = 0; place < all.size(); ++place)
        if (all[place]->Type == ChallengeType::Milestone &&
            milestones->FindNode(fmt::format("milestone{}", places.size() + 1)))
            places.push_back(place);
    return places;
}

// Each chest stands on the track where its number is reached.
void ChallengesV2CategoryView::ShowMilestones() {
    const ChallengesCategoryHolder* const holder = Challenges().Find(category);
    if (!milestones.Exists() || !holder) return;
    constexpr float last = 0.9f;  // where the farthest one stands
    constexpr float width = 896;
    const std::vector<NewChallenge*> all = holder->CurrentChallenges();
    const std::vector<std::size_t> places = FindChests();
    float farthest = 1;
    for (const std::size_t place : places)
        farthest = std::max(farthest, static_cast<float>(all[place]->TargetPointsCount));
    milestones->SetActive(!places.empty());
    float points = 0;
    for (std::size_t number = 0; Node* const chest = milestones->FindNode(fmt::format("milestone{}", number + 1));
         ++number) {
        chest->SetActive(number < places.size());
        if (number >= places.size()) continue;
        const NewChallenge& challenge = *all[places[number]];
        points = std::max(points, static_cast<float>(challenge.CurrentPointsCount));
        const float at = last * static_cast<float>(challenge.TargetPointsCount) / farthest;
        chest->ChangeRules().shift.x = width * at - chest->Rules().w.units / 2;
        Detail::As<MilestoneChallenge>(*chest)->Setup({category, places[number]}, collect);
    }
    milestones->FindNode<ProgressBar>("progressBar")->SetFilled(points >= farthest ? 1 : last * points / farthest);
}

void ChallengesV2CategoryView::ShowCover() {
    Root().ShowState(ChallengesService::IsCovered(category) ? "covered" : "open");
}

}  // namespace Quenvel
