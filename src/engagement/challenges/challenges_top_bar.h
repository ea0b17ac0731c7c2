#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// A page has taken the place of another one, on the same tab of the menu.
struct MenuPageReplacedEvent {
    DefaultWindow* page;
};

// The way between the challenges and the achievements in the menu, or the offers over a chapter: `leadsOn = true` at
// the head of these pages, which the piece `ChallengesHead` draws.
class ChallengesTopBar : public Component {
  private:
    void OnCreated() override;
    struct Target;
    static const Target targets[3];
    void GoTo(const Target& target);
};

// Says whether a reward of a challenge or an achievement waits.
namespace ChallengePointer {
bool IsDue();
}

}  // namespace Quenvel
