#pragma once

#include "books/chapters/chapter_backgrounds.h"
#include "engine/motion/tween.h"
#include "engine/render/picture.h"
#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"
#include "story/dialogue/dialog_line.h"
#include "story/stage/custom_character.h"

namespace Quenvel {

// The reading scene's stage: the place, and the characters before it.
class CustomStage : public Panel, public OneInScene<CustomStage> {
  public:
    // Another place, in its light. Animated, the task ends when the view has wandered over it; a tap shortens that.
    Task<> ChangeBackground(PicturePtr background, AmbianceColorKey light, bool animate);
    PicturePtr BackgroundSprite() const { return background; }
    void ApplyAmbianceColor(AmbianceColorKey key);  // on the characters

    void ShiftBackground(DialogSide speaker);
    void SetBackFade(bool dark);
    Task<> LookAround();  // and back to where the view was

    CustomCharacter& AddCharacter();

  private:
    void OnCreated() override;
    float BeyondScreen();  // of the place, at either side
    Task<> Wander(std::vector<float> stops);

    Element<Node> place{this, "place"};
    Element<Pic> picture{this, "background"};
    Element<Pic> blurred{this, "blur"};
    Element<Node> dimmer{this, "dimmer"};
    Copies<CustomCharacter> characters{this, "character"};
    PicturePtr background;
    Color light;
};

}  // namespace Quenvel
