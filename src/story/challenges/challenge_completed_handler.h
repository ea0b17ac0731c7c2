#pragma once

#include <deque>

#include "engagement/challenges/challenges_service.h"
#include "engine/scene/scene.h"

namespace Quenvel {

// Shows the player each challenge that has just been completed: one at a time, and not while a hero is being dressed.
class ChallengeCompletedHandler : public Component {
  private:
    void OnCreated() override;
    void Handle(const NewChallenge& challenge);
    void Announce(const NewChallenge& challenge);
    Task<> AnnounceAll();

    std::deque<NewChallenge> pending;
};

// Counts the minutes that the player spends reading, for challenges.
class InBookTimeTracker : public Component {
  private:
    void OnCreated() override { Run(Count()); }
    static Task<> Count();
};

}  // namespace Quenvel
