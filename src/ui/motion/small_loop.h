#pragma once

#include <boost/json.hpp>
#include <functional>

#include "engine/view/node.h"

namespace Quenvel {

// What moves small things over and over in ways that a `Motion` can't, with `seconds` for each round, a `pause` after
// it and a `delay` before the first:
//     loop = { kind = "punch", strength = .1, swings = 3 }          draws attention
//     loop = { kind = "frames", pictures = { "rest", "a", "b" } }   a picture; shows the first one between the rounds
//     loop = { kind = "steps", steps = 8 }                          turns in steps
//     loop = { kind = "path", points = { { 0, 0 }, { 90, 40 } }, turns = true }
//     loop = { kind = "drift", to = "wallet" }                      flies to that element, faster and faster
//     loop = { kind = "relay" }                                     in each round the next element in it plays its
//     motion
// It runs while it is to be seen; with `starts = "code"` between `Play` and `Stop`.
class SmallLoop : public Component {
  public:
    explicit SmallLoop(const boost::json::value& settings);
    static bool Knows(const boost::json::value& settings);

    void Play() { SetEnabled(true); }
    void Stop() { SetEnabled(false); }

    // Shows the node as it is in this part of a round, 0 to 1.
    using Show = std::function<void(Node& node, int round, float part)>;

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
