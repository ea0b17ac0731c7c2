#include "engagement/challenges/challenges_category_holder.h"

#include <numeric>

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/time/game_time_service.h"
#include "economy/rewards/reward_kinds.h"
#include "engagement/challenges/challenge_texts.h"
#include "engagement/challenges/challenges_service.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// --- Configuration ---------------------------------------------------------------------------------------------------

struct NewChallengesInfoJson {
    std::vector<NewChallenge> OnboardingChallenges;
    int OnboardingChallengesLastingHours = 0;
    std::vector<NewChallenge> BaseChallenges;
    int BaseChallengesLastingHours = 0;
};
BOOST_DESCRIBE_STRUCT(NewChallengesInfoJson, (),
                      (OnboardingChallenges, OnboardingChallengesLastingHours, BaseChallenges,
                       BaseChallengesLastingHours))

struct ChallengesConfig {
    std::vector<NewChallenge> challenges;
    int ChallengesLastingHours = 0;
};
BOOST_DESCRIBE_STRUCT(ChallengesConfig, (), (challenges, ChallengesLastingHours))
using Config = std::optional<ChallengesConfig>;

struct ChallengesV2JsonData {
    Config OnboardingChallenges, DailyChallenges, WeeklyChallenges, PremiumChallenges;
};
BOOST_DESCRIBE_STRUCT(ChallengesV2JsonData, (),
                      (OnboardingChallenges, DailyChallenges, WeeklyChallenges, PremiumChallenges))

template <std::vector<NewChallenge> NewChallengesInfoJson::*list, int NewChallengesInfoJson::*hours>
Config ReadSet() {
    const auto sets = RemoteConfigProvider::Get<NewChallengesInfoJson>(keys::OnboardingChallengesInfo);
    return sets ? Config({(*sets).*list, (*sets).*hours}) : std::nullopt;
}

template <Config ChallengesV2JsonData::*section>
Config ReadCategory() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableChallengesV2)) return std::nullopt;
    return RemoteConfigProvider::GetOrDefault<ChallengesV2JsonData>(keys::ChallengesV2Data).*section;
}

// --- Categories ------------------------------------------------------------------------------------------------------

struct CategoryKind {
    ChallengesCategory category;
    const char* analyticsName;
    Config (*read)();
    ChallengesV2HolderSave ChallengesV2UserData::*save = nullptr;
    bool startsOnce = false;
    bool canBeEndless = false;
};
using Sets = NewChallengesInfoJson;
using Categories = ChallengesV2JsonData;
using Saves = ChallengesV2UserData;
const CategoryKind kinds[] = {
    {ChallengesCategory::OnboardingSet, "",
     ReadSet<&Sets::OnboardingChallenges, &Sets::OnboardingChallengesLastingHours>, nullptr, true},
    {ChallengesCategory::RegularSet, "", ReadSet<&Sets::BaseChallenges, &Sets::BaseChallengesLastingHours>},
    {ChallengesCategory::Onboarding, "OnboardingChallenges", ReadCategory<&Categories::OnboardingChallenges>,
     &Saves::onboarding, true},
    {ChallengesCategory::Daily, "DailyChallenges", ReadCategory<&Categories::DailyChallenges>, &Saves::daily},
    {ChallengesCategory::Weekly, "WeeklyChallenges", ReadCategory<&Categories::WeeklyChallenges>, &Saves::weekly},
    {ChallengesCategory::Premium, "PremiumChallenges", ReadCategory<&Categories::PremiumChallenges>, &Saves::premium,
     false, true},
};
const CategoryKind& KindOf(ChallengesCategory category) {
    return *std::ranges::find(kinds, category, &CategoryKind::category);
}

ChallengesData& Data() { return UserData::Get().newChallengesData; }

// Compares the tasks and the kinds of rewards, but not the amounts.
bool IsSameTask(const NewChallenge& one, const NewChallenge& other) {
    const auto isKind = [](const Reward& a, const Reward& b) { return a.type == b.type && a.itemName == b.itemName; };
    return one.Type == other.Type && one.TargetPointsCount == other.TargetPointsCount &&
           one.TargetChaptersCount == other.TargetChaptersCount &&
           std::ranges::equal(one.Rewards, other.Rewards, isKind);
}

}  // namespace

ChallengesV2HolderSave* ChallengesCategoryHolder::Save() const {
    const auto save = KindOf(category).save;
    return save ? &(Data().challengesV2Data.*save) : nullptr;
}

Stored<DateTime>& ChallengesCategoryHolder::StartedDate() const {
    return Save() ? Save()->challengesStartedDate : Data().challengesStartedDate;
}
Stored<DateTime>& ChallengesCategoryHolder::LoginDate() const {
    return Save() ? Save()->loginForDaysUpdatedDate : Data().loginForDaysUpdatedDate;
}

std::vector<NewChallenge*> ChallengesCategoryHolder::CurrentChallenges() const {
    std::vector<NewChallenge*> known = All();
    std::erase_if(known, [](const NewChallenge* challenge) {
        const std::string_view type = boost::describe::enum_to_string(challenge->Type, "");
        return type.empty() || !AreKindsKnown(challenge->Rewards);
    });
    return known;
}

std::vector<NewChallenge*> ChallengesCategoryHolder::All() const {
    if (Save()) return Save()->CurrentChallenges();
    std::vector<NewChallenge*> all;
    for (NewChallenge& challenge : Data().newChallengesSave.Edit()) all.push_back(&challenge);
    return all;
}

std::string ChallengesCategoryHolder::RewardKey(std::size_t index) const {
    const char* const type = boost::describe::enum_to_string(CurrentChallenges().at(index)->Type, "");
    return fmt::format("challenge {} {} {} {}", static_cast<int>(category), StartedDate()->Format("MM-dd"), index,
                       type);
}

void ChallengesCategoryHolder::SaveChallenges() const {
    if (Save())
        Save()->SaveChallenges();
    else
        Data().newChallengesSave.Save();
}

void ChallengesCategoryHolder::Replace(std::vector<NewChallenge> list) const {
    if (Save())
        Save()->SetChallenges(std::move(list));
    else
        Data().newChallengesSave.Set(std::move(list));
}

std::vector<std::size_t> ChallengesCategoryHolder::GetSortedChallenges() const {
    const std::vector<NewChallenge*> all = CurrentChallenges();
    std::vector<std::size_t> indexes(all.size());
    std::iota(indexes.begin(), indexes.end(), std::size_t{0});
    std::ranges::stable_sort(indexes, {}, [&all](std::size_t index) {
        const NewChallenge& challenge = *all[index];
        return std::tuple(!challenge.CanCollectReward(), challenge.RewardReceived, !challenge.IsCompleted());
    });
    return indexes;
}

// --- Periods ---------------------------------------------------------------------------------------------------------

bool ChallengesCategoryHolder::IsConfigured(ChallengesCategory category) {
    const Config config = KindOf(category).read();
    return config && !config->challenges.empty();
}

std::optional<DateTime> ChallengesCategoryHolder::ChallengesExpireDate() const {
    const CategoryKind& kind = KindOf(category);
    const Config config = kind.read();
    if (!config || (kind.canBeEndless && config->ChallengesLastingHours <= 0)) return std::nullopt;
    return StartedDate()->PlusSeconds(3600.0 * config->ChallengesLastingHours);
}

bool ChallengesCategoryHolder::IsChallengesExpired() const {
    const CategoryKind& kind = KindOf(category);
    if (kind.canBeEndless && kind.read() && All().empty()) return true;
    const std::optional<DateTime> end = ChallengesExpireDate();
    return end && end->PlusSeconds(-1) < GameTimeService::Now();
}

void ChallengesCategoryHolder::UpdateChallenges() {
    const DateTime now = GameTimeService::Now();
    // If the clock was set back, the period starts again now, so that it doesn't last too long.
    if (StartedDate() > now) StartedDate().Set(now);
    CheckTime();
    if (!IsChallengesExpired() || !IsConfigured(category)) return;

    const CategoryKind& kind = KindOf(category);
    const Config config = kind.read();
    std::vector<NewChallenge> next;
    for (const NewChallenge& configured : config->challenges)
        next.push_back({.Type = configured.Type,
                        .TargetPointsCount = configured.TargetPointsCount,
                        .Rewards = configured.Rewards,
                        .AnalyticsCategory = kind.analyticsName,
                        .TargetChaptersCount = configured.TargetChaptersCount});
    // Keeps completed challenges whose reward wasn't collected. Equal ones are merged, with the sum of their rewards.
    // Rewards for members don't add up before the player joins. Otherwise, a free trial could bring those of a year.
    std::vector<NewChallenge> earned;
    for (const NewChallenge* const old : All()) {
        if (!old->CanCollectReward()) continue;
        const auto same =
            std::ranges::find_if(earned, [old](const NewChallenge& kept) { return IsSameTask(kept, *old); });
        if (same == earned.end())
            earned.push_back(*old);
        else if (old->Type != ChallengeType::PushNotificationAllowed &&  // its reward is given once per player
                 !ChallengesService::IsCovered(category))
            for (std::size_t i = 0; i < old->Rewards.size(); ++i) same->Rewards[i].amount += old->Rewards[i].amount;
    }
    next.insert(next.end(), earned.begin(), earned.end());
    if (!kind.startsOnce || StartedDate() == DateTime()) StartedDate().Set(now);
    LoginDate().Set({});
    Replace(std::move(next));
    for (const NewChallenge* const challenge : CurrentChallenges())
        if (!challenge->CanCollectReward()) ChallengeTexts::SendStatusEvent(*challenge, "started");
    ListReplaced.Raise();
    CheckTime();
}

void ChallengesCategoryHolder::CheckTime() {
    const DateTime now = GameTimeService::Now();
    const DateTime started = StartedDate();
    const bool isNewDay = !LoginDate()->IsSameDay(now);
    bool hasCountedDay = false;
    for (std::size_t i = 0; i < CurrentChallenges().size(); ++i) {
        NewChallenge& challenge = *CurrentChallenges()[i];
        const int target = challenge.TargetPointsCount;
        bool hasChanged = false;
        if (challenge.Type == ChallengeType::ComeBackToTheGame)
            hasChanged = now > started.PlusSeconds(3600.0 * target) && challenge.TrySetPoints(target);
        if (challenge.Type == ChallengeType::LoginForDays && isNewDay) {
            const bool isBehind =
                challenge.CurrentPointsCount <= now.DaysSince(started) || challenge.CurrentPointsCount == 0;
            hasChanged = isBehind && challenge.TryAddPoint();
            hasCountedDay = hasCountedDay || hasChanged;
        }
        if (!hasChanged) continue;
        SaveChallenges();
        if (challenge.CanCollectReward()) OnChallengeCompleted.Raise(challenge);
    }
    if (!hasCountedDay) return;
    LoginDate().Set(now);
    EventsManager::Get().Publish(ChallengesProgressChangedEvent());
}

}  // namespace Quenvel
