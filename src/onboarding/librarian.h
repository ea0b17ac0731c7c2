#pragma once

#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The character who welcomes new players: the librarian, the configured alternative, or the one from the player's ad.
class OnboardingViewHuman : public Panel {
  public:
    void SetPose(bool isTalking);
    void SetPicture(PicturePtr picture);  // replaces all poses

    TweenHandle MoveIn();
    TweenHandle MoveToMiddle() { return MoveTo(0); }
    TweenHandle MoveAside(bool isAside);  // false: back to the middle

  private:
    void OnCreated() override;
    TweenHandle MoveTo(float x);

    Element<Pic> image{this, "image"};
    Element<Node> alternative{this, "alternative"};
    // Both poses stay loaded, or the character would vanish for a moment when the pose changes.
    PicturePtr talking = LoadPicture("interface/librarian_smile"), choosing = LoadPicture("interface/librarian_default");
    PicturePtr customPicture;
    bool isAlternative = false;
};

}  // namespace Quenvel
