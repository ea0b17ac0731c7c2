#include "engagement/achievements/achievement_service.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "economy/rewards/reward_service.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Store = AchievementsProgressStore;
struct AchievementKind {
    TypeOfAchievement type;
    const char* analyticsId;
    int (*count)(const UserData& player);
    Store::Milestones Store::*collected;
};
const AchievementKind kinds[] = {
    {TypeOfAchievement::PremiumChoice, "premium_choice",
     [](const UserData& player) -> int { return player.readerData.paidChoicesCount; },
     &Store::premiumChoicesCollectedMilestones},
    {TypeOfAchievement::PremiumOutfit, "premium_outfit_choice",
     [](const UserData& player) -> int { return player.readerData.paidChoicesCustomizationCount; },
     &Store::premiumOutfitCollectedMilestones},
    {TypeOfAchievement::MakePurchases, "make_purchase",
     [](const UserData& player) -> int { return player.purchasingData.madePurchaseTotalCount; },
     &Store::makePurchasesCollectedMilestones},
    {TypeOfAchievement::LoginConsequently, "login_consequentually",
     [](const UserData& player) -> int { return player.retentionData.maximumConsequentlyDaysStreak; },
     &Store::loginConsequentlyCollectedMilestones},
    {TypeOfAchievement::CompleteBooks, "complete_book",
     [](const UserData& player) -> int { return player.readerData.FinishedBooksCount(); },
     &Store::completeBooksCollectedMilestones},
    {TypeOfAchievement::CompleteChapters, "complete_chapter",
     [](const UserData& player) -> int { return player.readerData.numberOfReadChapters; },
     &Store::completeChaptersCollectedMilestones},
};
const AchievementKind& KindOf(const Achievement& achievement) {
    return *std::ranges::find(kinds, achievement.Type, &AchievementKind::type);
}
Store::Milestones& CollectedOf(const Achievement& achievement) {
    return UserData::Get().achievementsSavesData.*KindOf(achievement).collected;
}

}  // namespace

int Achievement::Count() const { return KindOf(*this).count(UserData::Get()); }
int Achievement::GetProgress() const { return std::min(Count(), Milestones.back().Goal); }
std::string Achievement::GetAnalyticsId() const { return KindOf(*this).analyticsId; }

AchievementStatus Achievement::GetStatus() const {
    if (Count() < Milestones.front().Goal) return AchievementStatus::Incomplete;
    return Count() < Milestones.back().Goal ? AchievementStatus::InProgress : AchievementStatus::Completed;
}

int Achievement::GetNextMilestone() const {
    const auto next = std::ranges::find_if(Milestones, [this](const Milestone& goal) { return goal.Goal > Count(); });
    return next == Milestones.end() ? Milestones.back().Goal : next->Goal;
}

// Leaves out milestones without rewards: a newer version of the game may know their kinds of reward.
std::vector<int> Achievement::GetMilestonesToCollect() const {
    std::vector<int> due;
    for (int i = 0; i < static_cast<int>(Milestones.size()); ++i)
        if (GetRewardStatus(i) == MilestoneRewardStatus::CompletedNotCollected &&
            !Milestones[static_cast<std::size_t>(i)].Rewards.empty())
            due.push_back(i);
    return due;
}

std::vector<Reward> Achievement::RewardsOf(int milestone) const {
    int hearts = 0;
    int keys = 0;
    for (const auto& [type, amount] : Milestones.at(static_cast<std::size_t>(milestone)).Rewards)
        (type == AchievementRewardType::Heart ? hearts : keys) += amount;
    std::vector<Reward> rewards = RewardFactory::CreateCurrencyRewards(hearts, keys);
    std::ranges::reverse(rewards);  // tickets first
    return rewards;
}

MilestoneRewardStatus Achievement::GetRewardStatus(int milestone) const {
    const std::vector<int>& collected = *CollectedOf(*this);
    if (std::ranges::find(collected, milestone) != collected.end()) return MilestoneRewardStatus::Collected;
    return Milestones.at(static_cast<std::size_t>(milestone)).Goal <= Count()
               ? MilestoneRewardStatus::CompletedNotCollected
               : MilestoneRewardStatus::Incomplete;
}

bool Achievement::Collect(int milestone) const { return CollectedOf(*this).AddIfMissing(milestone); }

bool AchievementService::FeatureEnabled() { return RemoteConfigProvider::IsEnabled(keys::EnableAchievements); }

std::vector<Achievement> AchievementService::GetData() const {
    auto all = RemoteConfigProvider::GetOrDefault<std::vector<Achievement>>(keys::AchievementsData);
    std::erase_if(all, [this](const Achievement& achievement) {
        if (achievement.Milestones.empty())
            Logger::LogError(*this, "The achievement {} has no milestones and isn't shown", achievement.Title);
        return achievement.Milestones.empty();
    });
    return all;
}

bool AchievementService::IsAnyMilestoneToCollect() const {
    return FeatureEnabled() && std::ranges::any_of(GetData(), [](const Achievement& achievement) {
               return !achievement.GetMilestonesToCollect().empty();
           });
}

void AchievementService::GiveReward(const Achievement& achievement) const {
    for (const int milestone : achievement.GetMilestonesToCollect()) {
        if (!achievement.Collect(milestone)) continue;
        const int goal = achievement.Milestones[static_cast<std::size_t>(milestone)].Goal;
        const std::string name = fmt::format("{}_{}", achievement.GetAnalyticsId(), goal);
        RewardService::Get().GrantRewards(achievement.RewardsOf(milestone),
                                          {.analytics = {"achievement", GetScreenPath(), name},
                                           .once = name,
                                           .showWindow = true,
                                           .checkOnOffer = true});
    }
}

}  // namespace Quenvel
