#include "engine/motion/tween.h"

#include <cmath>
#include <limits>

#include "engine/view/pic.h"
#include "engine/view/text.h"

namespace Quenvel {

TweenValue::TweenValue(Color color)
    : parts{static_cast<float>(color.r), static_cast<float>(color.g), static_cast<float>(color.b),
            static_cast<float>(color.a)} {}

Color TweenValue::ToColor() const {
    const auto byte = [](float value) { return static_cast<std::uint8_t>(std::clamp(std::lround(value), 0L, 255L)); };
    return {byte(parts[0]), byte(parts[1]), byte(parts[2]), byte(parts[3])};
}

namespace {

TweenValue Read(Node& node, Property property) {
    const Pose& pose = node.GetPose();
    switch (property) {
        case Property::Opacity: return pose.opacity;
        case Property::OffsetX: return pose.offset.x;
        case Property::OffsetY: return pose.offset.y;
        case Property::Scale:
        case Property::ScaleX: return pose.scale.x;
        case Property::ScaleY: return pose.scale.y;
        case Property::Turn: return pose.turn;
        case Property::Width: return node.Place().w;
        case Property::Height: return node.Place().h;
        case Property::Shake: return 0;
        case Property::Sink: return node.sink;
        case Property::Fill: return node.MainColor().Get();
        case Property::Color: return node.GetLook().color.Get();
        case Property::Filled: return node.Filled();
        case Property::Strength:
            if (const Pic* const pic = dynamic_cast<Pic*>(&node)) return pic->Appearance().strength;
            return 0;
        case Property::Letters:
            if (Text* const text = dynamic_cast<Text*>(&node))
                return static_cast<float>(text->VisibleLetters() < 0 ? text->Letters() : text->VisibleLetters());
            return 0;
    }
    return 0;
}

void Write(Node& node, Property property, const TweenValue& value) {
    const float number = value.Number();
    switch (property) {
        case Property::Opacity: node.ChangePose().opacity = number; break;
        case Property::OffsetX: node.ChangePose().offset.x = number; break;
        case Property::OffsetY: node.ChangePose().offset.y = number; break;
        case Property::Scale: node.ChangePose().scale = {number, number}; break;
        case Property::ScaleX: node.ChangePose().scale.x = number; break;
        case Property::ScaleY: node.ChangePose().scale.y = number; break;
        case Property::Turn: node.ChangePose().turn = number; break;
        case Property::Shake: {
            const float direction = number * 97;  // a different one for each distance
            node.ChangePose().offset = Vec{std::cos(direction), std::sin(direction)} * number;
            break;
        }
        case Property::Width: node.ChangeRules().w = std::max(0.f, number); break;
        case Property::Height: node.ChangeRules().h = std::max(0.f, number); break;
        case Property::Sink: node.sink = number; break;
        case Property::Fill: node.SetMainColor(value.ToColor()); break;
        case Property::Color: node.ChangeLook().color = value.ToColor(); break;
        case Property::Filled: node.SetFilled(number); break;
        case Property::Strength:
            if (Pic* const pic = dynamic_cast<Pic*>(&node)) pic->ChangeAppearance().strength = number;
            break;
        case Property::Letters:
            if (Text* const text = dynamic_cast<Text*>(&node)) text->SetLetters(static_cast<int>(number));
            break;
    }
}

}  // namespace

// --- Timeline --------------------------------------------------------------------------------------------------------

struct Detail::Timeline {
    struct Step {
        Ref<Node> node;
        Tween tween;
        std::function<void()> call;
        float start = 0;
        TweenValue from;
        enum { Ahead, Running, Over, Replaced } state = Ahead;
    };
    static constexpr float tolerance = 1e-5f;  // for rounding errors in sums of frame times
    enum class State { Ready, Playing, Finished, Stopped };

    std::vector<Step> steps;
    std::weak_ptr<const void> owner;
    std::function<void()> done;
    float length = 0;
    float lastStart = 0;
    float at = 0;
    int repeats = 1;
    State state = State::Ready;

    void Begin(Step& step) {
        step.state = Step::Running;
        if (!step.node) return;
        for (const auto& other : Motions::Get().playing)
            if (other.get() != this)
                for (Step& earlier : other->steps)
                    if (earlier.state < Step::Over && earlier.node == step.node && !earlier.call &&
                        earlier.tween.property == step.tween.property)
                        earlier.state = Step::Replaced;
        step.from = step.tween.from.value_or(Read(*step.node, step.tween.property));
    }

    void Show(const Step& step, float part) const {
        const float eased = part >= 1 ? 1 : Eased(step.tween.ease, part);
        TweenValue value;
        for (std::size_t i = 0; i < value.parts.size(); ++i)
            value.parts[i] = step.from.parts[i] + (step.tween.to.parts[i] - step.from.parts[i]) * eased;
        Write(*step.node, step.tween.property, value);
    }

    // The calls may stop this animation, start others or destroy any object, so the caller must keep the timeline
    // alive.
    void Advance(float seconds) {
        if (owner.expired()) state = State::Stopped;
        at += seconds;
        for (std::size_t i = 0; i < steps.size() && state == State::Playing; ++i) {
            Step& step = steps[i];
            if (step.state >= Step::Over || at < step.start) continue;
            if (step.call) {
                step.state = Step::Over;
                const std::function<void()> call = step.call;
                call();
                if (owner.expired()) state = State::Stopped;
                continue;
            }
            if (step.state == Step::Ahead) Begin(step);
            const bool hasArrived = at >= step.start + step.tween.seconds - tolerance;
            const float part = hasArrived ? 1 : (at - step.start) / step.tween.seconds;
            if (step.node) Show(step, part);
            if (hasArrived || !step.node) step.state = Step::Over;
        }
        if (state != State::Playing) return;
        if (owner.expired() || (!steps.empty() && std::ranges::all_of(steps, [](const Step& step) {
                return step.state == Step::Replaced;
            }))) {
            state = State::Stopped;
        } else if (at >= length - tolerance) {
            if (repeats == 1 || length <= 0) return End();
            if (repeats > 1) --repeats;
            at = std::max(0.f, at - length);
            if (repeats == 0) at = std::fmod(at, length);
            for (Step& step : steps)
                if (step.state == Step::Over) step.state = Step::Ahead;
            Advance(0);
        }
    }

    void End() {
        state = State::Finished;
        if (const std::function<void()> call = std::exchange(done, nullptr); call && !owner.expired()) call();
    }
};

Motions::Motions() { FrameLoop::Get().During(Phase::Motion).Connect(this, &Motions::Step); }
Motions::~Motions() = default;

void Motions::Step(double seconds) {
    const std::vector<std::shared_ptr<Detail::Timeline>> moved = playing;
    for (const auto& timeline : moved)
        if (timeline->state == Detail::Timeline::State::Playing) timeline->Advance(static_cast<float>(seconds));
    std::erase_if(playing, [](const auto& timeline) { return timeline->state != Detail::Timeline::State::Playing; });
}

// --- Handles ---------------------------------------------------------------------------------------------------------

bool TweenHandle::IsPlaying() const { return timeline && timeline->state == Detail::Timeline::State::Playing; }

void TweenHandle::Stop() const {
    if (!IsPlaying()) return;
    timeline->state = Detail::Timeline::State::Stopped;
    timeline->done = nullptr;
}

void TweenHandle::Finish() const {
    if (!IsPlaying()) return;
    const std::shared_ptr<Detail::Timeline> held = timeline;
    held->repeats = 1;
    held->Advance(std::max(0.f, held->length - held->at));
}

bool TweenHandle::Wait::IsOver() {
    return !timeline || timeline->state == Detail::Timeline::State::Finished ||
           timeline->state == Detail::Timeline::State::Stopped;
}
bool TweenHandle::Wait::await_resume() const {
    return timeline && timeline->state == Detail::Timeline::State::Finished;
}

TweenHandle Animate(Node& node, Tween tween, std::function<void()> done) {
    return Sequence(&node).Append(node, tween).Play(std::move(done));
}

Sequence::Sequence(const Referable* owner) : timeline(std::make_shared<Detail::Timeline>()) {
    timeline->owner = owner->Life();
}

Sequence& Sequence::Append(Node& node, Tween tween) {
    timeline->lastStart = timeline->length;
    return Join(node, tween);
}

Sequence& Sequence::Join(Node& node, Tween tween) {
    timeline->length = std::max(timeline->length, timeline->lastStart + tween.seconds);
    timeline->steps.push_back({Ref<Node>(node), tween, {}, timeline->lastStart});
    return *this;
}

Sequence& Sequence::Wait(float seconds) {
    timeline->lastStart = timeline->length += seconds;
    return *this;
}

Sequence& Sequence::Call(std::function<void()> call) {
    timeline->lastStart = timeline->length;
    timeline->steps.push_back({{}, {}, std::move(call), timeline->length});
    return *this;
}

Sequence& Sequence::Repeat(int times) {
    timeline->repeats = times;
    return *this;
}

TweenHandle Sequence::Play(std::function<void()> done) {
    timeline->done = std::move(done);
    timeline->state = Detail::Timeline::State::Playing;
    // Set the start values of all tweens, also of later ones. In reverse order, so that the first tween of a property
    // wins.
    for (auto step = timeline->steps.rbegin(); step != timeline->steps.rend(); ++step)
        if (step->node && step->tween.from) Write(*step->node, step->tween.property, *step->tween.from);
    Motions::Get().playing.push_back(timeline);
    const std::shared_ptr<Detail::Timeline> held = timeline;
    held->Advance(0);
    return TweenHandle(held);
}

}  // namespace Quenvel
