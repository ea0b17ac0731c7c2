#pragma once

#include <boost/json/value.hpp>
#include <functional>
#include <string>
#include <string_view>

#include "engine/view/node.h"

namespace Quenvel {

// Marks what counts something of the player's: rewards of that kind fly there.
//     Icon { src = "diamond", flightTarget = "diamonds" }
class FlightTarget : public Component {
  public:
    explicit FlightTarget(const boost::json::value& ofWhat);
    const std::string kind;
};

// The first that is drawn. None: then there is nothing to fly to, and a reward comes without.
Node* FindFlightTarget(std::string_view kind);

// A picture flies over everything from one place on the stage to another, and is gone when it arrives.
//     if (Node* const wallet = FindFlightTarget("diamonds"))
//         Fly("interface/diamond", heap->OnStage(), wallet->OnStage(), [this] { … });
void Fly(const std::string& picture, const Rect& from, const Rect& to, std::function<void()> arrived = {});

}  // namespace Quenvel
