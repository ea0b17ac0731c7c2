#pragma once

#include "books/chapters/chapter_backgrounds.h"
#include "engine/current.h"
#include "engine/motion/tween.h"
#include "engine/render/picture.h"
#include "engine/view/panel.h"
#include "story/dialogue/dialog_line.h"
#include "story/stage/custom_character.h"

namespace Quenvel {

// The stage of the reading scene: the background and the characters in front of it.
class CustomStage : public Panel, public Current<CustomStage> {
  public:
    // Changes the background and its lighting. If `animate` is true, the view then pans across the background, and the
    // task ends after that.
    Task<> ChangeBackground(PicturePtr background, AmbianceColorKey light, bool animate);
    PicturePtr BackgroundSprite() const { return background; }
    void ApplyAmbianceColor(AmbianceColorKey key);  // tints the characters

    void ShiftBackground(DialogSide speaker);
    void SetBackFade(bool dark);
    Task<> LookAround();  // pans across the background and back

    CustomCharacter& AddCharacter();
    void FinishMotions();  // of characters that are entering or leaving

  private:
    void OnCreated() override;
    float SideOverflow();  // how far the background extends beyond each side of the screen
    Task<> Pan(std::vector<float> stops);

    Element<Node> place{this, "place"};
    Element<Pic> picture{this, "background"};
    Element<Pic> blurred{this, "blur"};
    Element<Node> dimmer{this, "dimmer"};
    Copies<CustomCharacter> characters{this, "character"};
    PicturePtr background;
    Color light;
};

}  // namespace Quenvel
