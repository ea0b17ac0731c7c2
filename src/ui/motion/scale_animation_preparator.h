#pragma once

#include <boost/json.hpp>
#include <functional>
#include <string_view>

#include "engine/scene/scene.h"

namespace Quenvel {

// Scales an element up or down when a screen asks for it by name:
//     Box { "hero", scaleOn = { HairSelection = { to = 1.4, seconds = .4 }, BodySelection = { to = 1 } } }
class ScaleAnimationPreparator : public Component {
  public:
    explicit ScaleAnimationPreparator(const boost::json::value& settings = boost::json::object())
        : rows(settings.as_object()) {}

    // Calls `done` immediately if there are no settings for this screen.
    void PlayIfNeeded(std::string_view screen, std::function<void()> done = {});

  private:
    const boost::json::object rows;
};

}  // namespace Quenvel
