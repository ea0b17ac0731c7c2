#include "engine/view/scroll.h"

#include <cmath>

#include "engine/view/attributes.h"

namespace Quenvel {

namespace {
constexpr float minSpeed = 40;        // units per second; scrolling stops below this speed
constexpr float minCatchSpeed = 400;  // above this speed, a touch stops the scrolling and isn't a tap
constexpr float wheelStep = 160;
constexpr float speedInterval = 0.014f;  // seconds over which the speed of the finger is averaged
constexpr float overscroll = 0.35f;      // the part of the finger's movement that it follows beyond its ends
}  // namespace

Scroll::Scroll(std::string nodeName) : Node(std::move(nodeName)) {
    ChangeLook().clip = true;
    ChangeRules().flow = Flow::Column;
}

// A vertical scroll view isn't higher than its content.
Vec Scroll::MeasureContent(Vec given, Vec space) {
    const Vec whole = Node::MeasureContent(given, space);
    return {whole.x, space.y >= 0 && !IsSideways() ? std::min(whole.y, space.y) : whole.y};
}

void Scroll::ArrangeContent() {
    Sizes sizes;
    const Vec whole = FlowChildren(Size(), Size(), sizes);
    PlaceChildren(sizes);
    limit = std::max(0.f, Along(whole) - Along(Size()));
    const float newLength = PageLength();
    const float lengthBefore = std::exchange(pageLength, newLength);
    if (hasPages && lengthBefore > 0 && lengthBefore != newLength) {  // keep showing the same page
        offset *= newLength / lengthBefore;
        target *= newLength / lengthBefore;
    }
    target = std::clamp(target, 0.f, limit);
    if (state == State::Still) offset = std::clamp(offset, 0.f, limit);
}

Vec Scroll::ContentShift() const {
    const float shift = -std::round(offset);
    return IsSideways() ? Vec{shift, 0} : Vec{0, shift};
}

// Doesn't draw children that are far outside. `reach` allows for shadows and badges, which extend beyond their nodes.
void Scroll::DrawChildren(const DrawPass& pass, const Rect& rect) {
    constexpr float reach = 100;
    DrawPass inside = pass;
    inside.view = rect.Grown(reach);
    Node::DrawChildren(inside, rect);
}

void Scroll::Move(float newOffset) {
    if (offset == newOffset) return;
    const int before = Page();
    offset = newOffset;
    const Ref<Scroll> self(this);
    Scrolled.Raise(offset);
    if (self && Page() != before) PageChanged.Raise(Page());
}

void Scroll::SetOffset(float newOffset) {
    SetState(State::Still);
    Move(std::clamp(newOffset, 0.f, limit));
}

void Scroll::GoTo(float newOffset) {
    target = std::clamp(newOffset, 0.f, limit);
    SetState(State::Going);
}

void Scroll::GoTo(const Node& inside) {
    const Rect own = OnStage();
    const Rect rect = inside.OnStage();
    const LayoutRules& rules = Rules();
    const float before = IsSideways() ? rect.x - own.x - rules.left : rect.y - own.y - rules.top;
    const float after =
        IsSideways() ? rect.x + rect.w - own.x - own.w + rules.right : rect.y + rect.h - own.y - own.h + rules.bottom;
    if (before < 0)
        GoTo(offset + before);
    else if (after > 0)
        GoTo(offset + std::min(after, before));
}

float Scroll::PageLength() const {
    return std::max(1.f, IsSideways() ? Size().x - Rules().left - Rules().right + Rules().gap.x
                                      : Size().y - Rules().top - Rules().bottom + Rules().gap.y);
}
int Scroll::Page() const { return static_cast<int>(std::lround(std::clamp(offset, 0.f, limit) / PageLength())); }
int Scroll::Pages() const { return static_cast<int>(std::lround(limit / PageLength())) + 1; }
void Scroll::GoToPage(int page) { GoTo(static_cast<float>(page) * PageLength()); }

bool Scroll::HasOuter(bool sideways) const {
    for (const Node* node = ParentNode(); node; node = node->ParentNode())
        if (const Scroll* const outer = dynamic_cast<const Scroll*>(node); outer && outer->IsSideways() == sideways)
            return true;
    return false;
}

bool Scroll::ClaimsDrag(Vec direction) const {
    const float movement = Along(direction);
    if (movement == 0 || limit <= 0) return false;
    const bool isAtEnd = movement > 0 ? offset <= 0 : offset >= limit;
    return !isAtEnd || !HasOuter(IsSideways());
}

void Scroll::OnDrag(const Touch& touch) {
    if (state != State::Held) {
        pageBefore = Page();
        speed = dragged = 0;
        SetState(State::Held);
    }
    float movement = -Along(touch.step);
    if (offset + movement < 0 || offset + movement > limit) movement *= overscroll;
    dragged += movement;
    Move(offset + movement);
}

void Scroll::OnDragEnd(const Touch&) {
    if (!hasPages) return SetState(State::Rolling);
    const float start = static_cast<float>(pageBefore) * PageLength();
    if (turnsEasily && offset != start) return GoToPage(pageBefore + (offset > start ? 1 : -1));
    const int aimed = static_cast<int>(std::lround((offset + speed * 0.2f) / PageLength()));
    GoToPage(std::clamp(aimed, pageBefore - 1, pageBefore + 1));
}

bool Scroll::Catch() {
    const bool wasFast = state == State::Rolling && std::abs(speed) > minCatchSpeed;
    if (state == State::Rolling) SetState(State::Still);
    return wasFast;
}

bool Scroll::OnWheel(Vec steps) {
    const float movement = IsSideways() && steps.x == 0 && !HasOuter(false) ? steps.y : Along(steps);
    const float from = state == State::Going ? target : offset;
    if (movement == 0 || limit <= 0 || (movement > 0 ? from <= 0 : from >= limit)) return false;
    if (!hasPages)
        GoTo(from - movement * wheelStep);
    else if (state != State::Going)  // a touchpad reports many steps at once, which turn a single page
        GoToPage(Page() + (movement > 0 ? -1 : 1));
    return true;
}

void Scroll::SetState(State newState) {
    state = newState;
    if (state == State::Still) return stepping.Disconnect();
    if (!stepping.IsConnected()) stepping = FrameLoop::Get().During(Phase::Motion).Connect(this, &Scroll::Step);
}

void Scroll::Step(double time) {
    const float seconds = static_cast<float>(time);
    if (seconds <= 0) return;
    if (state == State::Held) {
        // Average the speed, because a very short frame says little about it.
        speed += (dragged / seconds - speed) * (1 - std::exp(-seconds / speedInterval));
        dragged = 0;
    } else if (state == State::Rolling) {
        const float next = offset + speed * seconds;
        speed *= std::exp(-3 * seconds);
        if (next < 0 || next > limit) return GoTo(next);
        if (std::abs(speed) < minSpeed) SetState(State::Still);
        Move(next);
    } else if (state == State::Going) {
        const float next = target + (offset - target) * std::exp(-14 * seconds);
        const bool hasArrived = std::abs(next - target) < 0.5f;
        if (hasArrived) SetState(State::Still);
        Move(hasArrived ? target : next);
    }
}

const AttributeTable& Scroll::Attributes() const {
    static const AttributeTable attributes = Extend<Scroll>(
        Node::Attributes(), {{"pages", [](Scroll& s, const auto& v) { s.hasPages = v.as_bool(); }},
                             {"easyTurns", [](Scroll& s, const auto& v) { s.turnsEasily = v.as_bool(); }}});
    return attributes;
}

}  // namespace Quenvel
