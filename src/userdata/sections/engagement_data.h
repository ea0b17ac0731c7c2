#pragma once

#include <functional>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// The gift for seven days in a row.
class SevenDaysData : public Section {
  public:
    using Section::Section;

    Stored<int> dayCounter{this, "DayCounter"};
    Stored<bool> receivedState{this, "ReceivedState"};
    Stored<DateTime> receivedDate{this, "ReceivedDate"};  // another phone may begin the same day later
    void AdvanceDay();
    void ResetProgress(bool alsoDay);
};

// The wheel: how many spins today, and when the next one comes. Its day begins with the first counted spin.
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
    Stored<int> boughtSpins{this, "BoughtSpins"};  // of the golden wheel, paid for and not yet made

    double SecondsUntilNextSpin() const;  // below 0 once the moment has passed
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

// Kept by the server; the game only follows it.
class DailyTaskLootBoxData : public Section {
  public:
    using Section::Section;

    FollowedMap<std::string, DailyTaskLootBoxDataProgress, AsJsonText> dailyTaskLootBox{this, "DailyTaskLootBox"};
    DailyTaskLootBoxDataProgress Progress() const;
};

// Which milestones of each achievement were collected, by their index.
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
