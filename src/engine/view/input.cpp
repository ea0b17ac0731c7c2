#include "engine/view/input.h"

#include <cmath>

#include "engine/render/screen.h"
#include "engine/view/button.h"

namespace Quenvel {

namespace {
constexpr float minTargetSize = 120;
constexpr float minDragDistance = 24;

// Returns nullptr if the node has been destroyed or hidden.
Node* Usable(const Ref<Node>& node) { return node && node->IsActiveInScene() ? node.Get() : nullptr; }

bool StopsTouches(const Node& node) { return node.BlocksInput().value_or(node.GetLook().fill.IsVisible()); }
}  // namespace

bool IsGone(const Node& node) {
    return !node.IsActive() || !node.IsVisible() ||
           (node.GetPose().opacity <= 0 && !node.BlocksInput().value_or(false));
}

// Updates the layout first, because nodes may have been added in this frame.
void Input::VisitFromFront(std::optional<Vec> at, const Visitor& visit) const {
    root.Arrange(Screen::Get().Size());
    const std::vector<Canvas> canvases = CanvasesOf(root);
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        std::vector<const Node*> ancestors;
        bool isOpen = true;
        for (const Node* node = canvas->node; node; node = node->ParentNode()) {
            ancestors.push_back(node);
            isOpen = isOpen && node->BlocksInput().value_or(true);
        }
        if (!isOpen) continue;
        std::optional<Vec> inside = at;
        Vec origin;
        for (std::size_t i = ancestors.size() - 1; i > 0; --i) {
            const Rect place = ancestors[i]->Place();
            origin = origin + Vec{place.x, place.y};
            if (inside) inside = ancestors[i]->WithoutPose(*inside, origin);
            origin = origin + ancestors[i]->ShiftOf(*ancestors[i - 1]);
        }
        if (Visit(*canvas->node, inside, origin, visit, true)) return;
    }
}

bool Input::Visit(Node& node, std::optional<Vec> at, Vec origin, const Visitor& visit, bool isCanvas) {
    if (IsGone(node) || (node.Order() && !isCanvas)) return false;
    if (!node.BlocksInput().value_or(true)) return false;
    const Rect place = node.Place();
    const Rect rect{origin.x + place.x, origin.y + place.y, place.w, place.h};
    if (at) at = node.WithoutPose(*at, {rect.x, rect.y});
    const bool reachesAll = !at || !node.GetLook().clip || rect.Contains(*at);
    for (auto inner = node.Nodes().rbegin(); inner != node.Nodes().rend(); ++inner)
        if (reachesAll || (*inner)->Rules().absolute)
            if (Visit(**inner, at, Vec{rect.x, rect.y} + node.ShiftOf(**inner), visit, false)) return true;
    return visit(node, at.value_or(Vec{}), rect);
}

std::vector<Node*> Input::NodesAt(Vec at) const {
    std::vector<Node*> found;
    VisitFromFront(at, [&found](Node& node, Vec point, const Rect& rect) {
        if (rect.Contains(point)) found.push_back(&node);
        return false;
    });
    return found;
}

// Returns the node at a position. Small buttons also get touches close to them, unless another node is hit exactly.
Node* Input::FindTarget(Vec at) const {
    Node* target = nullptr;
    Node* nearby = nullptr;
    float distance = 0;
    VisitFromFront(at, [&](Node& node, Vec point, const Rect& rect) {
        if (rect.Contains(point)) {
            if (!node.TakesTouches() && !StopsTouches(node)) return false;
            target = &node;
            return true;
        }
        if (!node.TakesTouches()) return false;
        const Vec off = point - rect.Middle();
        if (std::abs(off.x) > std::max(rect.w, minTargetSize) / 2 ||
            std::abs(off.y) > std::max(rect.h, minTargetSize) / 2)
            return false;
        const float away = std::hypot(off.x, off.y);
        if (!nearby || away < distance) {
            nearby = &node;
            distance = away;
        }
        return false;
    });
    if (!nearby || !target) return nearby ? nearby : target;
    // The node that was hit exactly wins, unless the small one is inside it.
    for (const Node* node = nearby; node; node = node->ParentNode())
        if (node == target) return nearby;
    return target->TakesTouches() ? target : nearby;
}

// Returns the node that handles a tap at this position, or nullptr if a node in between blocks it.
Node* Input::FindTapTarget(Vec at) const {
    for (Node* node = FindTarget(at); node; node = node->ParentNode()) {
        if (node->TakesTouches()) return node;
        if (node->BlocksInput().value_or(false)) break;
    }
    return nullptr;
}

// Returns false for the second tap of a double tap if the node that the first one hit is gone or covered. If a button
// has appeared there, it ignores all further taps until the player pauses.
bool Input::MayTap(Vec at) {
    const double now = FrameLoop::Get().RealTime();
    const Vec distance = at - lastTap.at;
    const bool follows =
        std::exchange(lastTouch, now) > now - maxTapInterval && std::hypot(distance.x, distance.y) < minTargetSize;
    const Node* const there = FindTapTarget(lastTap.at);
    const bool hasChanged = there != lastTap.target.Get() || (there != nullptr) != lastTap.hadTarget;
    const bool isIgnored = follows && hasChanged;
    Node* const target = FindTapTarget(at);
    if (isIgnored && dynamic_cast<Button*>(target)) return false;
    isDoubleTap = follows && target == lastTap.target.Get();
    lastTap = {at, target, target != nullptr};
    return !isIgnored;
}

// Returns true if a touch at this position reaches the node or something in it.
bool Input::IsAt(const Ref<Node>& node, Vec at) const {
    if (!Usable(node) || !node->IsInteractive()) return false;
    const Node* hit = FindTarget(at);
    while (hit && hit != node.Get()) hit = hit->ParentNode();
    return hit != nullptr;
}

void Input::PointerDown(Vec at, int fingerId) {
    if (finger) return;
    finger = fingerId;
    touch = {at, at, {}};
    under = FindTarget(at);
    pressed = nullptr;
    dragged = nullptr;
    bool isCaught = false;
    for (Node* node = under.Get(); node; node = node->ParentNode()) isCaught = node->Catch() || isCaught;
    if (!MayTap(at)) return;
    Node* const target = isCaught ? nullptr : lastTap.target.Get();
    if (target && target->IsInteractive()) pressed = target;
    if (focus != pressed) leftFocus = focus;
    if (Node* const node = Usable(pressed)) node->OnPress(touch);
}

void Input::PointerMove(Vec at, int fingerId) {
    if (finger != fingerId) return;
    touch.step = at - touch.at;
    touch.at = at;
    const Vec moved = at - touch.start;
    const bool isFar = std::hypot(moved.x, moved.y) >= minDragDistance;
    touch.hasMoved = touch.hasMoved || isFar;
    if (!dragged && isFar) {
        const Vec direction =
            std::abs(moved.x) > std::abs(moved.y) ? Vec{moved.x > 0 ? 1.f : -1.f, 0} : Vec{0, moved.y > 0 ? 1.f : -1.f};
        for (Node* node = Usable(under); node; node = node->ParentNode())
            if (node->ClaimsDrag(direction) && node->IsInteractive()) {
                dragged = node;
                break;
            }
        if (dragged && pressed && dragged != pressed) {
            const Ref<Node> released = std::exchange(pressed, nullptr);
            if (Usable(released)) released->OnRelease(touch);
        }
    }
    if (Node* const node = Usable(dragged)) node->OnDrag(touch);
}

void Input::PointerUp(Vec at, int fingerId) {
    if (finger != fingerId) return;
    touch.step = at - touch.at;
    touch.at = at;
    EndTouch(true);
}

void Input::PointerCancel() {
    touch.isLost = true;
    EndTouch(false);
}

void Input::EndTouch(bool mayTap) {
    finger.reset();
    lastTouch = FrameLoop::Get().RealTime();
    const Touch last = touch;
    const Ref<Node> wasDragged = std::exchange(dragged, nullptr);
    const Ref<Node> wasPressed = std::exchange(pressed, nullptr);
    const Ref<Node> hadFocus = std::exchange(leftFocus, nullptr);
    under = nullptr;
    if (Node* const node = Usable(wasDragged)) {
        node->OnDragEnd(last);
        if (!wasPressed && Usable(wasDragged)) node->OnRelease(last);  // it took the touch over from another node
    }
    if (Node* const node = Usable(wasPressed)) node->OnRelease(last);
    const bool isTap = mayTap && !wasDragged && IsAt(wasPressed, last.at);
    // The node loses the focus only now, because a window may move when the on-screen keyboard closes.
    if (hadFocus && focus == hadFocus) SetFocus(nullptr);
    if (Node* const node = Usable(wasPressed); node && isTap) node->OnTap(last);
    isDoubleTap = false;
}

void Input::Wheel(Vec at, Vec steps) {
    for (Node* node = FindTarget(at); node; node = node->ParentNode())
        if (node->IsInteractive() && node->OnWheel(steps)) return;
}

bool Input::PressKey(KeyPress press) {
    if (Node* const node = Usable(focus)) node->OnKey(press);
    if (press.isTaken || press.isRepeat) return press.isTaken;
    std::vector<Ref<Node>> reached;  // handlers may change the tree
    VisitFromFront({}, [&](Node& node, Vec, const Rect& rect) {
        reached.emplace_back(node);
        const Rect whole = root.Place();
        return StopsTouches(node) && rect.Intersection(whole) == whole;
    });
    for (const Ref<Node>& node : reached)
        if (!press.isTaken && Usable(node) && node->IsInteractive() && node != focus) node->OnKey(press);
    return press.isTaken;
}

void Input::TypeText(std::string_view text) {
    if (Node* const node = Usable(focus)) node->OnTyped(text);
}

void Input::SetFocus(Node* node) {
    if (focus.Get() == node) return;
    const Ref<Node> before = std::exchange(focus, Ref<Node>(node));
    if (before) before->OnFocus(false);
    if (focus) focus->OnFocus(true);
}

}  // namespace Quenvel
