#pragma once

#include <deque>

#include "engagement/challenges/challenges_service.h"
#include "engine/scene/scene.h"

namespace Quenvel {

// Tells the reader of a challenge that has just been completed, one after the other, and not in the midst of dressing.
class ChallengeCompletedHandler : public Component {
  private:
    void OnCreated() override;
    void Handle(const NewChallenge& challenge);
    void Tell(const NewChallenge& challenge);
    Task<> TellAll();

    std::deque<NewChallenge> waiting;
};

// Counts the minutes in which a chapter is read.
class InBookTimeTracker : public Component {
  private:
    void OnCreated() override { Run(Count()); }
    static Task<> Count();
};

}  // namespace Quenvel
