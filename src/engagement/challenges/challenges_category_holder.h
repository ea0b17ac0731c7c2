#pragma once

#include <optional>
#include <string>
#include <vector>

#include "userdata/sections/challenges_data.h"

namespace Quenvel {

// The kinds of challenge lists. New players have Onboarding. After that, Premium, Daily and Weekly run at the same
// time. If these categories are switched off, there is only one set at a time: OnboardingSet, then RegularSet.
enum class ChallengesCategory { OnboardingSet, RegularSet, Onboarding, Daily, Weekly, Premium };

// A running list of challenges and its period. When the period is over, a new list with 0 points replaces it.
class ChallengesCategoryHolder : public Owner {
  public:
    explicit ChallengesCategoryHolder(ChallengesCategory ownCategory) : category(ownCategory) {}
    const ChallengesCategory category;

    static bool IsConfigured(ChallengesCategory category);  // with at least one challenge

    // Updates the challenges that depend on time only, and starts the next period if it is due.
    void UpdateChallenges();
    bool IsChallengesExpired() const;
    std::optional<DateTime> ChallengesExpireDate() const;  // nullopt: never

    // Points to the stored challenges, without those that only a newer version of the game knows. The pointers are
    // valid until a new period starts.
    std::vector<NewChallenge*> CurrentChallenges() const;
    // Identifies the reward, which is given only once. Devices that have started the period on the same day use the
    // same key.
    std::string RewardKey(std::size_t index) const;
    // Indexes of the current challenges: those with a reward to collect come first, finished ones last.
    std::vector<std::size_t> GetSortedChallenges() const;
    void SaveChallenges() const;

    Signal<NewChallenge&> OnChallengeCompleted;  // only for challenges that depend on time
    Signal<> ListReplaced;

  private:
    std::vector<NewChallenge*> All() const;
    void CheckTime();
    void Replace(std::vector<NewChallenge> list) const;
    ChallengesV2HolderSave* Save() const;  // nullptr for sets, which are stored elsewhere
    Stored<DateTime>& StartedDate() const;
    Stored<DateTime>& LoginDate() const;
};

}  // namespace Quenvel
