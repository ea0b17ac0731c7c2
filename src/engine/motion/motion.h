#pragma once

#include <boost/json.hpp>

#include "engine/motion/tween.h"

namespace Quenvel {

// A motion that a layout gives to a node, played by code:
//     motion = { kind = "slideIn", side = "down", distance = 64, seconds = .26 }
// Kinds: fade, color, scale, turn, shake, moveBy, slideIn, dropIn, fill, blur, each with `from`, `to`, `ease`;
// `rect` goes from one { dx, dy, w, h } to another. `showFirst` and `hideAfter` switch the node; it waits at its start
// for `delay` seconds. With `starts = "shown"` it plays whenever the node appears. `loop = { kind = "scale", from = 1,
// to = 1.05, seconds = .8, swing = true, pause = 2
// }` plays for ever.
class Motion : public Component {
  public:
    explicit Motion(const boost::json::value& from, bool doesLoop = false);

    void Play(std::function<void()> done = {}) { Start(false, std::move(done)); }
    void PlayReverse(std::function<void()> done = {}) { Start(true, std::move(done)); }
    void Reset();  // stops at the start
    void Stop() { playing.Stop(); }
    bool IsPlaying() const { return playing.IsPlaying(); }

    float seconds = 0.2f;
    Signal<> Started;
    Signal<> Finished;

  private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Start(bool isReverse, std::function<void()> done);
    Node& Target() const { return static_cast<Node&>(Object()); }
    std::vector<Tween> Tweens() const;  // some ways are as long as the page is now

    const boost::json::value settings;
    bool fromCurrent;
    bool showFirst;
    bool hideAfter;
    bool loops;
    bool swings;
    float pause;
    float delay;
    bool startsWhenShown;
    TweenHandle playing;
};

// A button's answer to the finger: `press = true`, or { down, up, scale } for another length or one that shrinks.
class Press : public Component {
  public:
    explicit Press(const boost::json::value& settings);

  private:
    void OnCreated() override;
    float down;
    float up;
    float scale;
    double pressedAt = 0;
};

void RegisterMotionAttributes();

}  // namespace Quenvel
