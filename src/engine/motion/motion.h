#pragma once

#include <boost/json.hpp>

#include "engine/motion/tween.h"

namespace Quenvel {

// A motion of a node that is defined in its layout and played by code:
//     motion = { kind = "slideIn", side = "down", distance = 64, seconds = .26 }
// Kinds: fade, color, scale, turn, shake, moveBy, slideIn, dropIn, fill, blur, each with `from`, `to`, `ease`; `rect`
// goes from one { dx, dy, w, h } to another. `showFirst` activates the node at the start, `hideAfter` deactivates it at
// the end. `delay`: the node stays at the start of the motion for this many seconds. With `starts = "shown"`, the
// motion plays whenever the node appears. A loop plays until the node is hidden:
//     loop = { kind = "scale", from = 1, to = 1.05, seconds = .8, swing = true, pause = 2 }
class Motion : public Component {
  public:
    explicit Motion(const boost::json::value& from, bool doesLoop = false);

    void Play(std::function<void()> done = {}) { Start(false, std::move(done)); }
    void PlayReverse(std::function<void()> done = {}) { Start(true, std::move(done)); }
    void Reset();  // stops and returns to the start
    bool IsPlaying() const { return playing.IsPlaying(); }

    float seconds = 0.2f;
    Signal<> Started;
    Signal<> Finished;

  private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Start(bool isReverse, std::function<void()> done);
    Node& Target() const { return static_cast<Node&>(Object()); }
    std::vector<Tween> Tweens() const;  // some distances depend on the current size of the page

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

// Animates a button while it is pressed: `press = true`, or `press = { down, up, scale }` with the seconds of both
// movements and the scale of the pressed button.
class Press : public Component {
  public:
    explicit Press(const boost::json::value& settings);

  private:
    void OnCreated() override;
    float down;
    float up;
    float scale;
};

void RegisterMotionAttributes();

}  // namespace Quenvel
