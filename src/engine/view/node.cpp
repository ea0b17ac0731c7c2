#include "engine/view/node.h"

#include <cmath>
#include <numbers>

#include "engine/view/pic.h"
#include "engine/view/stage.h"
#include "engine/view/text.h"

namespace Quenvel {

Node::Node(std::string nodeName) : SceneObject(std::move(nodeName)) {
    static std::uint64_t last = 0;
    id = ++last;
}

Node::~Node() = default;

LayoutRules& Node::ChangeRules() {
    ChangedLayout();
    return rules;
}

bool Node::IsInteractive() const {
    for (const Node* node = this; node; node = node->parentNode)
        if (!node->interactive) return false;
    return true;
}

void Node::SetText(std::string_view markup) {
    for (Node* const node : nodes)
        if (node->FirstOf<Text>() || dynamic_cast<Text*>(node)) return node->SetText(markup);
}

void Node::SetPicture(const std::string& names) {
    for (Node* const node : nodes)
        if (node->FirstOf<Pic>() || dynamic_cast<Pic*>(node)) return node->SetPicture(names);
}

bool Node::TakesTouches() const {
    return Tapped.HasHandlers() || Pressed.HasHandlers() || Released.HasHandlers() || Dragged.HasHandlers();
}

bool Node::ClaimsDrag(Vec) const { return Dragged.HasHandlers(); }

void Node::OnKey(KeyPress& press) {
    // Enter also does whatever the space bar does.
    const bool isHotkey = hotkey == press.key || (hotkey == Key::Space && press.key == Key::Enter);
    if (hotkey != Key::None && isHotkey && !press.isTaken) {
        press.isTaken = true;
        OnTap({});
    } else if (KeyPressed.HasHandlers()) {
        KeyPressed.Raise(press);
    }
}

Vec Node::NaturalSize(float width) { return Measure({width, Free}, {Free, Free}); }

Node* Node::FindNode(std::string_view nodeName, bool (*isMeant)(Node&)) const {
    std::vector<const Node*> row{this};
    for (std::size_t i = 0; i < row.size(); ++i)
        for (Node* const node : row[i]->nodes) {
            if (node->name == nodeName && isMeant(*node)) return node;
            row.push_back(node);
        }
    return nullptr;
}

void Node::ChildrenChanged() {
    for (Node* const node : nodes) node->parentNode = nullptr;
    nodes.clear();
    for (const auto& child : Children())
        if (Node* const node = dynamic_cast<Node*>(child.get())) {
            node->parentNode = this;
            nodes.push_back(node);
        }
    ChangedLayout();
}

void Node::ActiveChanged() {
    if (parentNode) parentNode->ChangedLayout();
}

void Node::ChangedLayout() {
    for (Node* node = this; node && !(node->unarranged && node->measuredCount == 0); node = node->parentNode) {
        node->unarranged = true;
        node->measuredCount = node->measuredNext = 0;
    }
}

namespace {
Vec Turned(Vec vector, float degrees) {
    if (degrees == 0) return vector;
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {vector.x * std::cos(angle) - vector.y * std::sin(angle),
            vector.x * std::sin(angle) + vector.y * std::cos(angle)};
}
}  // namespace

Vec Node::ToParent(Vec point) const {
    const Vec middle = size * 0.5f;
    const Vec off = point - middle;
    const Vec moved = corner + middle + Turned({off.x * pose.scale.x, off.y * pose.scale.y}, pose.turn) + pose.offset;
    return parentNode ? moved + parentNode->ShiftOf(*this) : moved;
}

Rect Node::OnStage() const {
    Vec low{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    Vec high = low * -1;
    for (Vec point : {Vec{}, Vec{size.x, 0}, Vec{0, size.y}, size}) {
        for (const Node* node = this; node; node = node->parentNode) point = node->ToParent(point);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec Node::WithoutPose(Vec point, Vec at) const {
    if (pose == Pose{}) return point;
    const Vec middle = at + size * 0.5f;
    const Vec turned = Turned(point - middle - pose.offset, -pose.turn);
    const auto unscaled = [](float value, float scale) { return scale == 0 ? 1e9f : value / scale; };
    return middle + Vec{unscaled(turned.x, pose.scale.x), unscaled(turned.y, pose.scale.y)};
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

namespace {
PaintGroup GroupOf(const Pose& pose, Vec middle) {
    return {pose.opacity, pose.offset, pose.scale.x, pose.scale.y, pose.turn, middle};
}
}  // namespace

Vec Node::EnterParents(Painter& painter, int& entered) const {
    if (!parentNode) return {};
    const Vec at = parentNode->EnterParents(painter, entered) + parentNode->corner;
    if (parentNode->pose != Pose{}) {
        painter.Push(GroupOf(parentNode->pose, at + parentNode->size * 0.5f));
        ++entered;
    }
    return at + parentNode->ShiftOf(*this);
}

void Node::Draw(const DrawPass& pass, Vec origin, bool isCanvas) {
    if (!IsActive() || !visible || pose.opacity <= 0 || (order && !isCanvas)) return;
    Rect rect{origin.x + corner.x, origin.y + corner.y, size.x, size.y};
    const bool hasGroup = pose != Pose{};
    if (hasGroup) pass.painter.Push(GroupOf(pose, rect.Middle()));

    // A pressed box sinks into its edge. If it has no edge, the boxes in it do.
    DrawPass inside = pass;
    inside.sink += sink;
    if (look.color.IsVisible()) inside.color = look.color;
    float sunk = 0;
    if (inside.sink > 0 && look.edgeHeight > 0) {
        sunk = std::min(inside.sink, look.edgeHeight);
        inside.sink = 0;
    }
    if (look.blur > 0) pass.painter.Backdrop(DrawingId(0), rect, look.blur);
    if (look.fill.IsVisible() || look.fillBelow.IsVisible() || look.edge.IsVisible() || look.borderWidth > 0 ||
        look.shadowOpacity > 0) {
        BoxLook box{look.fill.Get(), look.fillBelow.Get(), look.edge.Get(),  look.edgeHeight - sunk,
                    look.radius,     look.border.Get(),    look.borderWidth, look.shadowDown,
                    look.shadowSize, look.shadowOpacity};
        if (sunk > 0 && look.pressed.IsVisible())
            box.fill = Color::Between(box.fill, look.pressed.Get(), std::min(1.f, sunk / 8));
        pass.painter.Box(DrawingId(1), {rect.x, rect.y + sunk, rect.w, rect.h - sunk}, box);
    }
    rect.y += sunk;
    DrawContent(inside, rect);
    inside.view = {};
    DrawChildren(inside, rect);
    if (hasGroup) pass.painter.Pop();
}

void Node::DrawChildren(const DrawPass& pass, const Rect& rect) {
    const Vec at{rect.x, rect.y};
    const auto draw = [&](Node& node) {
        const Vec origin = at + ShiftOf(node);
        const Vec seen = origin + node.corner + node.pose.offset;
        const Rect area{seen.x, seen.y, node.size.x, node.size.y};
        if (pass.view.IsEmpty() || !area.Intersection(pass.view).IsEmpty()) node.Draw(pass, origin);
    };
    if (!look.clip) {
        for (Node* const node : nodes) draw(*node);
        return;
    }
    // Absolute children, such as badges and name tags, aren't clipped.
    pass.painter.PushClip({rect.x, rect.y, size.x, size.y - look.edgeHeight}, look.radius);
    for (Node* const node : nodes)
        if (!node->rules.absolute) draw(*node);
    pass.painter.Pop();
    for (Node* const node : nodes)
        if (node->rules.absolute) draw(*node);
}

namespace {
// Adds parents before their children, so that a stable sort keeps the order of the tree for equal orders.
void Collect(Node& node, std::vector<Canvas>& found) {
    if (IsGone(node)) return;
    if (node.Order()) found.push_back({&node, *node.Order()});
    for (Node* const inner : node.Nodes()) Collect(*inner, found);
}
}  // namespace

std::vector<Canvas> CanvasesOf(Node& root) {
    std::vector<Canvas> canvases{{&root, 0}};
    for (Node* const node : root.Nodes()) Collect(*node, canvases);
    std::ranges::stable_sort(canvases, {}, &Canvas::order);
    return canvases;
}

}  // namespace Quenvel
