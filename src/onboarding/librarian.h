#pragma once

#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

// Who welcomes new players: the librarian, somebody else where remote configuration wants it, or the character from the
// player's advertisement.
class OnboardingViewHuman : public Panel {
  public:
    void SetPose(bool isTalking);
    void SetPicture(PicturePtr picture);  // in place of all poses

    TweenHandle MoveIn();
    TweenHandle MoveToMiddle() { return MoveTo(0); }
    TweenHandle MoveAside(bool isAside);  // and back

  private:
    void OnCreated() override;
    TweenHandle MoveTo(float x);

    Element<Pic> image{this, "image"};
    Element<Node> alternative{this, "alternative"};
    PicturePtr own;
    bool isAlternative = false;
};

}  // namespace Quenvel
