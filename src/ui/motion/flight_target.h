#pragma once

#include <boost/json/value.hpp>
#include <functional>
#include <string>
#include <string_view>

#include "engine/view/node.h"

namespace Quenvel {

// Marks a counter that shows how much the player owns of something. Rewards of that kind fly there.
//     Icon { src = "diamond", flightTarget = "diamonds" }
class FlightTarget : public Component {
  public:
    explicit FlightTarget(const boost::json::value& rewardKind);
    const std::string kind;
};

// Returns the first visible target of this kind, or nullptr: then the reward appears without a flight.
Node* FindFlightTarget(std::string_view kind);

// Moves a picture from one place on the stage to another, above all windows. It flashes when it arrives and disappears.
//     if (Node* const wallet = FindFlightTarget("diamonds"))
//         Fly("interface/diamond", heap->OnStage(), wallet->OnStage(), [this] { … });
void Fly(const std::string& picture, const Rect& from, const Rect& to, std::function<void()> arrived = {});

constexpr float flightSeconds = 0.5f;  // until a reward arrives
// Whether a reward is on its way or still flashes.
bool IsRewardFlying();

}  // namespace Quenvel
