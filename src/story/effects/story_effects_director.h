#pragma once

#include <string>
#include <string_view>

#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"

namespace Quenvel {

// All effects of the reading scene, by the names that scripts use. The first three say whether there is such an effect.
class StoryEffectsDirector : public Panel, public OneInScene<StoryEffectsDirector> {
  public:
    bool Play(std::string_view effect);  // passes by itself: blinking, shaking, flash
    // These last: blur, lightoff, shyness, matebonding, dream, hearts, dominantaura.
    bool Add(std::string_view effect);
    bool Remove(std::string_view effect);

    // With a line: zoom, shake, sit, eyeshine. Any other text takes zoom and sit back by one step.
    void PlayWithLine(std::string_view effect, const std::string& speakerId);

    // These the story waits for.
    Task<> PlaySeeking();
    Task<> PlayShowCharacter(std::string heroId, std::string emotion);
};

}  // namespace Quenvel
