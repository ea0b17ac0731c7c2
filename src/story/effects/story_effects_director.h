#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "engine/motion/motion.h"
#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"

namespace Quenvel {

// All effects of the reading scene, by the names that scripts use. An effect is what its motions in the layouts say:
// every node of the scene with its name plays. A new one needs no code.
class StoryEffectsDirector : public Panel, public OneInScene<StoryEffectsDirector> {
  public:
    // These say whether there is such an effect.
    bool Play(std::string_view effect);  // passes by itself: blinking, shaking, flash
    // These last: blur, lightoff, shyness, matebonding, dream, hearts, dominantaura.
    bool Add(std::string_view effect) { return Play(effect); }
    bool Remove(std::string_view effect);

    // With a line: zoom, shake, sit, eyeshine. Any other text takes zoom and sit back by one step.
    void PlayWithLine(std::string_view effect);

    // These the story waits for.
    Task<> PlaySeeking();
    Task<> PlayShowCharacter(std::string heroId, std::string emotion);

  private:
    bool EachMotion(std::string_view effect, const std::function<void(Motion&)>& act) const;
    void Approach(std::size_t which, int by);

    std::array<int, 2> steps{};  // so far, of each way to come nearer
};

}  // namespace Quenvel
