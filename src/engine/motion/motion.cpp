#include "engine/motion/motion.h"

#include "engine/render/screen.h"
#include "engine/view/attributes.h"
#include "engine/view/button.h"

namespace Quenvel {

namespace {

Vec DirectionOf(const std::string& side) {
    for (const auto& [name, direction] :
         {std::pair{"up", Vec{0, -1}}, {"down", Vec{0, 1}}, {"left", Vec{-1, 0}}, {"right", Vec{1, 0}}})
        if (side == name) return direction;
    throw std::invalid_argument("no such side: " + side);
}

// Returns the tweens of a kind of motion, with `from` and `to` of the layout.
std::vector<Tween> TweensOf(const boost::json::value& settings) {
    const std::string kind = Attribute::Text(settings, "kind", "fade");
    const auto both = [](Vec from, Vec to) {
        return std::vector<Tween>{{Property::OffsetX, from.x, to.x}, {Property::OffsetY, from.y, to.y}};
    };
    const Vec screen = Screen::Get().Size();
    const auto along = [&](float distance) {
        return DirectionOf(Attribute::Text(settings, "side", "down")) * distance;
    };
    const auto share = [&](Vec direction) {
        const float part = Attribute::Number(settings, "share", 1);
        return Vec{direction.x * screen.x * part, direction.y * screen.y * part};
    };
    if (kind == "slideIn") return both(along(Attribute::Number(settings, "distance", 64)), {});
    if (kind == "dropIn") return both(share(along(1)), {});
    if (kind == "rect") {
        const std::vector<float> from = Attribute::Numbers(settings.at("from"), 4);
        const std::vector<float> to = Attribute::Numbers(settings.at("to"), 4);
        std::vector<Tween> sides;
        for (const Property side : {Property::OffsetX, Property::OffsetY, Property::Width, Property::Height})
            sides.push_back({side, from[sides.size()], to[sides.size()]});
        return sides;
    }
    if (kind == "moveBy") {
        const float distance = Attribute::Number(settings, "distance", 0);
        return both({}, distance != 0 ? along(distance) : share(along(1)));
    }
    for (const auto& [name, tween] : {std::pair<const char*, Tween>{"fade", {Property::Opacity, 0.f, 1}},
                                      {"scale", {Property::Scale, 0.f, 1}},
                                      {"turn", {Property::Turn, 0.f, 360}},
                                      {"shake", {Property::Shake, 12.f, 0}},
                                      {"fill", {Property::Filled, 0.f, 1}},
                                      {"blur", {Property::Strength, 0.f, 1}},
                                      {"color", {Property::Fill, {}, Color{}}}})
        if (kind == name) {
            Tween made = tween;
            const auto value = [&](const char* key, TweenValue fallback) -> TweenValue {
                const boost::json::value* const given = settings.as_object().if_contains(key);
                if (!given) return fallback;
                return kind == "color" ? TweenValue(Attribute::ColorOf(*given).Get()) : Attribute::Number(*given);
            };
            if (made.from || settings.as_object().contains("from")) made.from = value("from", made.from.value_or(0.f));
            made.to = value("to", made.to);
            return {made};
        }
    throw std::invalid_argument("no such kind of motion: " + kind);
}

}  // namespace

Motion::Motion(const boost::json::value& from, bool doesLoop)
    : seconds(Attribute::Number(from, "seconds", 0.2f)),
      settings(from),
      fromCurrent(Attribute::Flag(settings, "fromCurrent")),
      showFirst(Attribute::Flag(settings, "showFirst")),
      hideAfter(Attribute::Flag(settings, "hideAfter")),
      loops(doesLoop),
      swings(Attribute::Flag(settings, "swing")),
      pause(Attribute::Number(settings, "pause", 0)),
      delay(Attribute::Number(settings, "delay", 0)),
      startsWhenShown(Attribute::Text(settings, "starts", doesLoop ? "shown" : "code") == "shown") {
    Tweens();  // throws immediately if the layout is invalid
}

std::vector<Tween> Motion::Tweens() const {
    std::vector<Tween> tweens = TweensOf(settings);
    const Ease ease = ParseEase(Attribute::Text(settings, "ease", loops ? "swing" : "out"));
    for (Tween& tween : tweens) tween.ease = ease;
    return tweens;
}

void Motion::OnEnabled() {
    if (startsWhenShown) Play();
}

// A loop starts again when the node is shown again. Other motions continue to their end.
void Motion::OnDisabled() {
    if (loops && startsWhenShown) Reset();
}

void Motion::Reset() {
    playing.Stop();
    if (fromCurrent) return;
    for (Tween tween : Tweens())
        if (tween.from) {
            tween.to = *tween.from;
            tween.seconds = 0;
            Animate(Target(), tween);
        }
}

void Motion::Start(bool isReverse, std::function<void()> done) {
    const Ref<Motion> self(this);
    playing.Stop();
    if (showFirst && !isReverse) Target().SetActive(true);
    Started.Raise();
    if (!self) return;

    Sequence sequence(this);
    if (delay > 0 && !isReverse) {
        Reset();
        sequence.Wait(delay);
    }
    const auto add = [&](bool backwards) {
        bool isFirst = true;
        for (Tween tween : Tweens()) {
            tween.seconds = seconds;
            if (backwards) {
                const TweenValue start = tween.from.value_or(0.f);
                tween.from = tween.to;
                tween.to = start;
            } else if (fromCurrent) {
                tween.from.reset();
            }
            if (isFirst)
                sequence.Append(Target(), tween);
            else
                sequence.Join(Target(), tween);
            isFirst = false;
        }
    };
    add(isReverse);
    if (loops) {
        if (swings) add(!isReverse);
        if (pause > 0) sequence.Wait(pause);
        sequence.Repeat(0);
    }
    const TweenHandle begun = sequence.Play([self, done = std::move(done)] {
        self->Finished.Raise();
        if (done) done();
        if (self && self->hideAfter && !self->IsPlaying()) self->Target().SetActive(false);
    });
    if (self && begun.IsPlaying()) playing = begun;
}

Press::Press(const boost::json::value& settings)
    : down(Attribute::Number(settings, "down", 0.08f)),
      up(Attribute::Number(settings, "up", 0.14f)),
      scale(Attribute::Number(settings, "scale", 1)) {}

void Press::OnCreated() {
    Node& node = static_cast<Node&>(Object());
    node.Pressed.Connect(this, [this, &node](const Touch&) {
        if (const Button* const button = dynamic_cast<Button*>(&node); button && !button->IsEnabled()) return;
        Animate(node, {Property::Sink, {}, 8, down});
        if (scale != 1) Animate(node, {Property::Scale, {}, scale, down});
    });
    node.Released.Connect(this, [this, &node](const Touch&) {
        Animate(node, {Property::Sink, {}, 0, up});
        if (scale != 1) Animate(node, {Property::Scale, {}, 1, up, Ease::Overshoot});
    });
}

void RegisterMotionAttributes() {
    RegisterAttribute<Motion>("motion");
    RegisterAttribute("loop", [](Node& node, const boost::json::value& value) { node.Add<Motion>(value, true); });
    RegisterAttribute<Press>("press");
}

}  // namespace Quenvel
