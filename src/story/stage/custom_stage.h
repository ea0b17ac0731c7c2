#pragma once

#include "engine/render/picture.h"
#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"
#include "story/chapter_backgrounds.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

// The reading scene's stage: the place, and the characters before it.
class CustomStage : public Panel, public OneInScene<CustomStage> {
  public:
    // Another place, in its light. Animated, the task ends when the view has wandered over it.
    Task<> ChangeBackground(PicturePtr background, AmbianceColorKey light, bool animate);
    PicturePtr BackgroundSprite() const;

    void ShiftBackground(DialogSide speaker);
    void SetBackFade(bool dark);
};

}  // namespace Quenvel
