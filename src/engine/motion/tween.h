#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/loop/task.h"
#include "engine/motion/ease.h"
#include "engine/view/node.h"

namespace Quenvel {

enum class Property {
    Opacity,
    OffsetX,
    OffsetY,
    Scale,
    ScaleX,
    ScaleY,
    Turn,
    Shake,  // distance in units
    Width,
    Height,
    Sink,      // how far it is pressed into its edge, like a button
    Fill,      // the color of a box or the tint of a picture
    Color,     // of its texts
    Filled,    // part of a picture or progress bar, 0 to 1
    Strength,  // of a picture's effect
    Letters,   // the number of visible letters of a text
};

// A number or a color.
struct TweenValue {
    std::array<float, 4> parts{};
    TweenValue(float number = 0) : parts{number} {}
    TweenValue(Color color);
    Color ToColor() const;
    float Number() const { return parts[0]; }
};

// A change of one property. Without `from`, it starts at the current value.
struct Tween {
    Property property = Property::Opacity;
    std::optional<TweenValue> from;
    TweenValue to;
    float seconds = 0.2f;
    Ease ease = Ease::Out;
};

namespace Detail {
struct Timeline;
}

// Refers to a running animation, which continues if the handle is destroyed. `co_await` returns false if the animation
// was stopped before its end.
class TweenHandle {
  public:
    TweenHandle() = default;
    explicit TweenHandle(std::shared_ptr<Detail::Timeline> of) : timeline(std::move(of)) {}

    bool IsPlaying() const;
    void Finish() const;  // jumps to the end and calls `done`
    void Stop() const;    // keeps the current values and doesn't call `done`

    class Wait : public Detail::Wait {
      public:
        explicit Wait(std::shared_ptr<Detail::Timeline> of) : timeline(std::move(of)) {}
        bool await_ready() { return IsOver(); }
        bool await_resume() const;

      private:
        bool IsOver() override;
        std::shared_ptr<Detail::Timeline> timeline;
    };
    Wait operator co_await() const { return Wait(timeline); }

  private:
    std::shared_ptr<Detail::Timeline> timeline;
};

// Starts a tween. An earlier tween of the same property ends without calling its `done`, and so does this one if the
// node is destroyed. A tween of zero seconds has ended when this returns.
TweenHandle Animate(Node& node, Tween tween, std::function<void()> done = {});

// Several tweens, waits and calls, one after the other or at the same time. If the owner is destroyed, the sequence
// stops without calling `done`.
//     Sequence(this)
//         .Append(*card, {Property::OffsetY, 64, 0})
//         .Join(*card, {Property::Opacity, 0, 1})
//         .Wait(1)
//         .Play(done);
class Sequence {
  public:
    explicit Sequence(const Referable* owner);

    Sequence& Append(Node& node, Tween tween);  // after everything before it
    Sequence& Join(Node& node, Tween tween);    // together with the one before it
    Sequence& Wait(float seconds);
    Sequence& Call(std::function<void()> call);
    Sequence& Repeat(int times);  // 0: for ever
    TweenHandle Play(std::function<void()> done = {});

  private:
    std::shared_ptr<Detail::Timeline> timeline;
};

// Advances all animations, in the motion phase of each frame.
class Motions : public Current<Motions>, public Owner {
  public:
    Motions();
    ~Motions();

  private:
    friend struct Detail::Timeline;
    friend class Sequence;
    void Step(double seconds);
    std::vector<std::shared_ptr<Detail::Timeline>> playing;
};

}  // namespace Quenvel
