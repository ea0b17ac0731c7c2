#pragma once

#include <boost/json.hpp>
#include <functional>

#include "engine/view/node.h"

namespace Quenvel {

// Repeats small animations that a `Motion` can't play. Each round takes `seconds`, with a `pause` after it and a
// `delay` before the first:
//     loop = { kind = "punch", strength = .1, swings = 3 }          draws attention
//     loop = { kind = "frames", pictures = { "rest", "a", "b" } }   changes the picture; the first one is for the pause
//     loop = { kind = "steps", steps = 8 }                          turns in steps
//     loop = { kind = "path", points = { { 0, 0 }, { 90, 40 } }, turns = true }
//     loop = { kind = "drift", to = "wallet" }                      flies to that element with increasing speed
//     loop = { kind = "relay" }                                     plays the motion of the next child in each round
// It runs while the node is active; with `starts = "code"`, only between `Play` and `Stop`.
class SmallLoop : public Component {
  public:
    explicit SmallLoop(const boost::json::value& settings);
    static bool Supports(const boost::json::value& settings);

    void Play() { SetEnabled(true); }
    void Stop() { SetEnabled(false); }

    // Draws the node at `progress`, 0 to 1, of a round. Called with round -1 when the loop stops.
    using Show = std::function<void(Node& node, int round, float progress)>;

  private:
    void OnEnabled() override { time = -delay; }
    void OnUpdate(double passed) override;
    void OnDisabled() override { show(static_cast<Node&>(Object()), -1, 1); }

    Show show;
    float seconds;
    float pause;
    float delay;
    double time = 0;
};

}  // namespace Quenvel
