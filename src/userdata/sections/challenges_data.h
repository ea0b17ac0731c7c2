#pragma once

#include <string>
#include <vector>

#include "userdata/sections/kinds.h"
#include "userdata/sections/reward.h"
#include "userdata/stored.h"

namespace Quenvel {

// A challenge and the player's progress in it.
struct NewChallenge {
    ChallengeType Type = ChallengeType::None;
    int TargetPointsCount = 0;
    int CurrentPointsCount = 0;
    bool RewardReceived = false;
    std::vector<Reward> Rewards;
    std::string AnalyticsCategory;
    // Only for `ReadChapterInBooks`: the number of chapters to read for a book's point, and the chapters read by book.
    int TargetChaptersCount = 0;
    OrderedMap<std::string, int> CurrentBooks;

    bool IsCompleted() const { return CurrentPointsCount >= TargetPointsCount; }
    bool CanCollectReward() const { return IsCompleted() && !RewardReceived; }
    bool TryAddPoint();
    bool TryAddChapter(const std::string& bookId);
    bool TrySetPoints(int points);
};
BOOST_DESCRIBE_STRUCT(NewChallenge, (),
                      (Type, TargetPointsCount, CurrentPointsCount, RewardReceived, Rewards, AnalyticsCategory,
                       TargetChaptersCount, CurrentBooks))

// The active challenges of one category. Change them in place, then call `SaveChallenges`.
class ChallengesV2HolderSave : public Section {
  public:
    using Section::Section;

    Stored<std::vector<NewChallenge>, AsJsonText> challenges{this, "challenges"};
    Stored<std::vector<NewChallenge>, AsJsonText> chapterInBooksReadingChallenges{this,
                                                                                  "chapterInBooksReadingChallenges"};
    std::vector<NewChallenge*> CurrentChallenges();  // from both lists; invalid once a list changes
    void SetChallenges(std::vector<NewChallenge> list);
    void SaveChallenges();

    Stored<DateTime> challengesStartedDate{this, "ChallengesStartedDate", Write::Changed};
    Stored<DateTime> loginForDaysUpdatedDate{this, "LoginForDaysUpdatedDate", Write::Changed};
};

class ChallengesV2UserData : public Section {
  public:
    using Section::Section;

    ChallengesV2HolderSave onboarding{this, "Onboarding"};
    ChallengesV2HolderSave daily{this, "Daily"};
    ChallengesV2HolderSave weekly{this, "Weekly"};
    ChallengesV2HolderSave premium{this, "Premium"};
    void SaveAll();
};

class ChallengesData : public Section {
  public:
    using Section::Section;

    Stored<std::vector<NewChallenge>, AsJsonText> newChallengesSave{this, "NewChallengesSave"};
    Stored<DateTime> challengesStartedDate{this, "ChallengesStartedDate", Write::Changed};
    Stored<DateTime> loginForDaysUpdatedDate{this, "LoginForDaysUpdatedDate", Write::Changed};

    // The onboarding challenges are active between the first flag and the second. Then the regular challenges start.
    Stored<bool> tutorChallangesStarted{this, "TutorChallangesStarted", Write::Once};
    Stored<bool> tutorChallangesFinished{this, "TutorChallangesFinished", Write::Once};
    bool TryMarkTutorStarted() { return tutorChallangesStarted.Set(true); }
    bool TryMarkFirstActivation();

    Stored<bool> tutorButtonShown{this, "TutorButtonShown", Write::Once};
    Stored<bool> firstClothBought{this, "FirstClothBought", Write::Once};
    Stored<bool> notificationChallengeCompleted{this, "NotificationChallengeCompleted", Write::Once};
    Stored<bool> challengesMenuTabEntered{this, "ChallengesMenuTabEntered"};

    ChallengesV2UserData challengesV2Data{this, "ChallengesV2Data"};
};

}  // namespace Quenvel
