#pragma once

#include <optional>
#include <string>
#include <vector>

#include "userdata/sections/challenges_data.h"

namespace Quenvel {

// The lists of challenges that there may be. New players have one set, others a category for each span of time; where
// these are switched off, one usual set after the other.
enum class ChallengesCategory { OnboardingSet, UsualSet, Onboarding, Daily, Weekly, Premium };

// One running list with its period. When that has run out the configured list takes its place, with all points at 0.
class ChallengesCategoryHolder : public Owner {
  public:
    explicit ChallengesCategoryHolder(ChallengesCategory itsCategory) : category(itsCategory) {}
    const ChallengesCategory category;

    static bool IsConfigured(ChallengesCategory category);  // with any challenges

    // Counts what time alone completes, and begins the next period when it is due.
    void UpdateChallenges();
    bool IsChallengesExpired() const;
    std::optional<DateTime> ChallengesExpireDate() const;  // none: no end

    // As they are stored, without those that only a newer version knows. A new period replaces them all.
    std::vector<NewChallenge*> CurrentChallenges() const;
    // The same on all of the player's phones, also where each has begun the day's list by itself.
    std::string NameOf(std::size_t place) const;
    // Their places in the stored list, those with a reward to take first, those that are done last.
    std::vector<std::size_t> GetSortedChallenges() const;
    void SaveChallenges() const;

    Signal<NewChallenge&> OnChallengeCompleted;  // by time
    Signal<> ListReplaced;

  private:
    std::vector<NewChallenge*> All() const;
    void CheckTime();
    void Replace(std::vector<NewChallenge> list) const;
    ChallengesV2HolderSave* Save() const;  // none: the sets have a place of their own
    Stored<DateTime>& StartedDate() const;
    Stored<DateTime>& LoginDate() const;
};

}  // namespace Quenvel
