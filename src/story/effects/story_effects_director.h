#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "engine/current.h"
#include "engine/motion/motion.h"
#include "engine/view/panel.h"

namespace Quenvel {

// Plays the effects of the reading scene by the names that scripts use. Effects are defined in the layouts: playing one
// starts the motions of all nodes with its name. A new effect also needs its name in story_effects_director.cpp.
class StoryEffectsDirector : public Panel, public Current<StoryEffectsDirector> {
  public:
    // `Play` is for short effects, which end by themselves, the other two are for lasting ones. They return false if
    // there is no such effect.
    bool Play(std::string_view effect);
    bool Add(std::string_view effect);
    bool Remove(std::string_view effect);

    // Effects that accompany a line: zoom, shake, sit, eyeshine. Any other text takes zoom and sit back by one step.
    void PlayWithLine(std::string_view effect);

    // Effects that the story waits for.
    Task<> PlaySeeking();
    Task<> PlayShowCharacter(std::string heroId, std::string emotion);

    void LightCandle() { PlayMotions("candle"); }  // for testers

  private:
    void ForEachMotion(std::string_view effect, const std::function<void(Motion&)>& act) const;
    void PlayMotions(std::string_view effect) const;
    void MoveCloser(std::size_t index, int change);

    std::array<int, 2> steps{};  // how many steps zoom and sit have moved the view
};

}  // namespace Quenvel
