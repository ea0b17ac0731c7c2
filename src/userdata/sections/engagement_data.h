#pragma once

#include <functional>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// The daily rewards: seven in total, at most one a day.
class SevenDaysData : public Section {
  public:
    using Section::Section;

    Stored<int> dayCounter{this, "DayCounter"};
    Stored<bool> receivedState{this, "ReceivedState"};
    Stored<DateTime> receivedDate{this, "ReceivedDate"};  // another device may reset `receivedState` on the same day
    void AdvanceDay();
    void ResetProgress(bool alsoDay);
};

// The wheel of fortune: the number of spins today, and the time of the next one. A day begins with the first spin that
// counts.
class DailySpinData : public Section {
  public:
    using Section::Section;

    Stored<DateTime> firstSpinToday{this, "FirstSpinToday"};
    Stored<DateTime> nextSpinTimestamp{this, "NextSpinTimestamp"};
    Stored<int> todaySpined{this, "TodaySpined"};
    Stored<int> additionalSpin{this, "AdditionalSpin"};
    Stored<bool> watchedAd{this, "WatchedAd"};
    Stored<int> rewardID{this, "RewardID", -1};
    Stored<int> spinCount{this, "SpinCount"};
    Stored<bool> collected{this, "Collected"};
    Stored<int> boughtSpins{this, "BoughtSpins"};  // paid spins of the golden wheel that the player hasn't used yet

    double SecondsUntilNextSpin() const;  // negative once the spin is available
    void MakeSpinAvailableNow();
    bool TryMakeSpinAvailable();
    void RefreshSpinDay();
    void RegisterSpin();
};

struct DailyTaskLootBoxDataProgress {
    int progress = 0;
    int isCollect = 0;
};
BOOST_DESCRIBE_STRUCT(DailyTaskLootBoxDataProgress, (), (progress, isCollect))

// Written by the server. The game only reads it.
class DailyTaskLootBoxData : public Section {
  public:
    using Section::Section;

    FollowedMap<std::string, DailyTaskLootBoxDataProgress, AsJsonText> dailyTaskLootBox{this, "DailyTaskLootBox"};
    DailyTaskLootBoxDataProgress Progress() const;
};

// The indexes of the collected milestones of each achievement.
class AchievementsProgressStore : public Section {
  public:
    using Section::Section;

    using Milestones = Stored<std::vector<int>>;
    Milestones premiumChoicesCollectedMilestones{this, "PremiumChoicesCollectedMilestones"};
    Milestones premiumOutfitCollectedMilestones{this, "PremiumOutfitCollectedMilestones"};
    Milestones makePurchasesCollectedMilestones{this, "MakePurchasesCollectedMilestones"};
    Milestones loginConsequentlyCollectedMilestones{this, "LoginConsequentlyCollectedMilestones"};
    Milestones completeBooksCollectedMilestones{this, "CompleteBooksCollectedMilestones"};
    Milestones completeChaptersCollectedMilestones{this, "CompleteChaptersCollectedMilestones"};
};

}  // namespace Quenvel
