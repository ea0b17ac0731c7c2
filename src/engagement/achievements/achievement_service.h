#pragma once

#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/text/json.h"
#include "userdata/sections/reward.h"

namespace Quenvel {

enum class TypeOfAchievement {
    PremiumChoice,
    PremiumOutfit,
    MakePurchases,
    LoginConsequently,
    CompleteBooks,
    CompleteChapters
};
BOOST_DESCRIBE_ENUM(TypeOfAchievement, PremiumChoice, PremiumOutfit, MakePurchases, LoginConsequently, CompleteBooks,
                    CompleteChapters)

enum class AchievementRewardType { Heart, Key };  // diamonds, tickets
BOOST_DESCRIBE_ENUM(AchievementRewardType, Heart, Key)
struct AchievementRewardTypeAndAmount {
    AchievementRewardType type = AchievementRewardType::Heart;
    int amount = 0;
};
BOOST_DESCRIBE_STRUCT(AchievementRewardTypeAndAmount, (), (type, amount))

struct Milestone {
    int Goal = 0;
    std::vector<AchievementRewardTypeAndAmount> Rewards;
};
BOOST_DESCRIBE_STRUCT(Milestone, (), (Goal, Rewards))

enum class AchievementStatus { Incomplete, InProgress, Completed };
enum class MilestoneRewardStatus { Incomplete, CompletedNotCollected, Collected };
BOOST_DESCRIBE_ENUM(MilestoneRewardStatus, Incomplete, CompletedNotCollected, Collected)

// Counts something that the player does, with milestones. The count is always read from the player's data.
struct Achievement {
    std::string Title;  // the key of the text
    TypeOfAchievement Type = TypeOfAchievement::PremiumChoice;
    std::vector<Milestone> Milestones;  // at least one, in ascending order

    int Count() const;
    int GetProgress() const;  // the count, at most the last goal
    AchievementStatus GetStatus() const;
    int GetNextMilestone() const;  // the next goal, or the last one if all are reached
    std::vector<int> GetMilestonesToCollect() const;
    std::vector<Reward> RewardsOf(int milestone) const;  // at most one of each currency
    MilestoneRewardStatus GetRewardStatus(int milestone) const;
    bool Collect(int milestone) const;  // marks the milestone as collected; returns false if it already was
    std::string GetAnalyticsId() const;
};
BOOST_DESCRIBE_STRUCT(Achievement, (), (Title, Type, Milestones))

class AchievementService : public GameService, public Current<AchievementService> {
  public:
    static bool FeatureEnabled();
    std::vector<Achievement> GetData() const;
    bool IsAnyMilestoneToCollect() const;
    // Gives all rewards that are due, with a window for each milestone.
    void GiveReward(const Achievement& achievement) const;
};

}  // namespace Quenvel
