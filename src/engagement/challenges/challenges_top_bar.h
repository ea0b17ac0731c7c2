#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// Published when a page has replaced another one on the same tab of the menu.
struct MenuPageReplacedEvent {
    DefaultWindow* page;
};

// Switches between the challenges and the achievements in the menu, or the challenges and the offers during a chapter.
// Layouts attach it with `leadsOn = true`; see `ChallengesHead`.
class ChallengesTopBar : public Component {
  private:
    void OnCreated() override;
    struct Target;
    static const Target targets[3];
    void GoTo(const Target& target);
};

// Whether a reward of a challenge or an achievement can be collected.
namespace ChallengePointer {
bool IsDue();
}

}  // namespace Quenvel
