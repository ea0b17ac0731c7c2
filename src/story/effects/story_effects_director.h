#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "engine/motion/motion.h"
#include "engine/scene/scene_singleton.h"
#include "engine/view/panel.h"

namespace Quenvel {

// Plays the effects of the reading scene by the names that scripts use. Effects are defined in the layouts: playing one
// starts the motions of all nodes with its name. So a new effect only needs its name in scene_commands.cpp.
class StoryEffectsDirector : public Panel, public SceneSingleton<StoryEffectsDirector> {
  public:
    // These return false if there is no such effect.
    bool Play(std::string_view effect);  // short ones: blinking, shaking, flash
    // Lasting ones: blur, lightoff, shyness, matebonding, dream, hearts, dominantaura.
    bool Add(std::string_view effect) { return Play(effect); }
    bool Remove(std::string_view effect);

    // Effects that accompany a line: zoom, shake, sit, eyeshine. Any other text takes zoom and sit back by one step.
    void PlayWithLine(std::string_view effect);

    // Effects that the story waits for.
    Task<> PlaySeeking();
    Task<> PlayShowCharacter(std::string heroId, std::string emotion);

  private:
    bool ForEachMotion(std::string_view effect, const std::function<void(Motion&)>& act) const;
    void MoveCloser(std::size_t index, int change);

    std::array<int, 2> steps{};  // how many steps zoom and sit have moved the view
};

}  // namespace Quenvel
