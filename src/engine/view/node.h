#pragma once

#include <array>
#include <boost/container/small_vector.hpp>
#include <boost/json/value.hpp>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/render/painter.h"
#include "engine/scene/scene.h"
#include "engine/view/theme.h"

namespace Quenvel {

enum class Key;
struct KeyPress;
struct LayoutPart;
class Node;

// The layout attributes of a kind of node, by name; see attributes.h.
using AttributeTable =
    std::unordered_map<std::string_view, std::function<void(Node& node, const boost::json::value& value)>>;

enum class Flow { Stack, Row, Column, Grid, Wrap };  // `Wrap`: rows of as many elements as fit
enum class Justify { Start, Center, End, Between };

// A width or height: the size of the content, a number of units, or the available space. For `Fill`, `units` is the
// share of the available space; 0: all of it.
struct Length {
    enum Kind { Fit, Units, Fill };
    Kind kind = Fit;
    float units = 0;
    Length() = default;
    Length(float fixed) : kind(Units), units(fixed) {}
    Length(Kind of) : kind(of) {}
};

// The size and position of a node in its parent, and how it arranges its children.
struct LayoutRules {
    Length w;
    Length h;
    Vec min;
    Vec max{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    float ratio = 0;  // height divided by width
    float grow = 0;   // share of the space that the others leave in a row or column
    Vec anchor;       // in a stack: 0 left or top, 1 right or bottom
    Vec shift;
    bool absolute = false;  // positioned by its anchor, independent of the parent's flow

    Flow flow = Flow::Stack;
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
    Vec gap;
    Justify justify = Justify::Start;
    float align = 0;  // across the flow: 0 start, 0.5 middle, 1 end
    int columns = 2;
};

// The rounded box that a node draws behind its content.
struct Look {
    Paint fill;
    Paint fillBelow;  // the lower color of a gradient
    Paint edge;
    float edgeHeight = 0;
    float radius = 0;
    Paint border;
    float borderWidth = 0;
    float shadowDown = 0;
    float shadowSize = 0;
    float shadowOpacity = 0;
    Paint pressed;   // the fill while it is pressed
    Paint color;     // for texts in it that have no color of their own
    float blur = 0;  // of everything behind it
    bool clip = false;
};

// Changes how a node is drawn, without affecting the layout.
struct Pose {
    float opacity = 1;
    Vec offset;
    Vec scale{1, 1};
    float turn = 0;  // degrees, clockwise, around its middle
    bool operator==(const Pose&) const = default;
};

// A finger or the mouse, in units of the stage.
struct Touch {
    Vec at;
    Vec start;
    Vec step;               // the movement since the last event
    bool isLost = false;    // cancelled by the system, for example because of a call
    bool hasMoved = false;  // far enough for a drag, even if it has come back since
};

// An element of a screen: a rounded box with children. Layout, look and behaviour are defined in a layout file, see
// `Layouts`. Changes are visible in the next frame.
class Node : public SceneObject {
  public:
    explicit Node(std::string nodeName = {});
    ~Node() override;

    const LayoutRules& Rules() const { return rules; }
    LayoutRules& ChangeRules();
    const Look& GetLook() const { return look; }
    Look& ChangeLook() { return look; }
    const Pose& GetPose() const { return pose; }
    Pose& ChangePose() { return pose; }

    void SetOpacity(float opacity) { ChangePose().opacity = opacity; }
    // The fill of a box, the tint of a picture, the color of a text.
    virtual Paint MainColor() const { return look.fill; }
    virtual void SetMainColor(Paint color) { ChangeLook().fill = color; }
    // How much of a picture, a bar or a slider is filled, 0 to 1.
    virtual float Filled() const { return 1; }
    virtual void SetFilled(float) {}
    // An invisible node still takes up space in the layout; an inactive one doesn't.
    void SetVisible(bool isVisible) { visible = isVisible; }
    bool IsVisible() const { return visible; }

    // On the whole stage, nodes with an order are drawn in this order, together with their children. Nodes with the
    // same order are drawn in the order of the tree. Nodes without an order are drawn with their parent; the root has
    // 0.
    void SetOrder(std::optional<int> drawingOrder) { order = drawingOrder; }
    std::optional<int> Order() const { return order; }

    // Sets the first text or picture in the node, for example in a button or badge.
    virtual void SetText(std::string_view markup);
    virtual void SetPicture(const std::string& names);

    // Buttons in a node that isn't interactive don't react.
    void SetInteractive(bool isInteractive) { interactive = isInteractive; }
    bool IsInteractive() const;
    // Whether the node keeps touches from the nodes behind it. If unset, it does so if it has a fill. `false` also lets
    // touches pass through everything in it.
    void SetBlocksInput(std::optional<bool> doesBlock) { blocksInput = doesBlock; }
    std::optional<bool> BlocksInput() const { return blocksInput; }

    Signal<> Tapped;
    Signal<const Touch&> Pressed;
    Signal<const Touch&> Dragged;
    Signal<const Touch&> Released;  // also when another node takes the touch over for a drag
    Signal<KeyPress&> KeyPressed;   // from front to back, until a handler sets `isTaken`

    // The area in the parent, as laid out, and the current area on the stage. Both are valid after a layout.
    Rect Place() const { return {corner.x, corner.y, size.x, size.y}; }
    Rect OnStage() const;  // the bounding box if it is rotated
    // Returns the size that the node needs. It doesn't have to be laid out or drawn before.
    Vec NaturalSize(float width = std::numeric_limits<float>::max());

    Node* ParentNode() const { return parentNode; }
    const std::vector<Node*>& Nodes() const { return nodes; }
    // Finds the nearest descendant with this name and type.
    template <class T = Node>
    T* FindNode(std::string_view nodeName) const {
        return dynamic_cast<T*>(FindNode(nodeName, [](Node& node) { return dynamic_cast<T*>(&node) != nullptr; }));
    }
    template <class T>
    T* FirstOf() const;

    // The node's description in the layout file, for settings and copies.
    const std::shared_ptr<const LayoutPart>& Part() const { return layoutPart; }
    void SetPart(std::shared_ptr<const LayoutPart> from) { layoutPart = std::move(from); }
    // Applies an attribute of a layout file. Returns false if this kind of node doesn't have it.
    bool Apply(std::string_view key, const boost::json::value& value);
    virtual const AttributeTable& Attributes() const;
    // Applies the attributes that the layout defines for a state, such as `on = { fill = "teal" }`, to this node and
    // all its descendants.
    void ShowState(std::string_view state);

    // --- For the stage and for kinds of nodes ---
    struct DrawPass {
        Painter& painter;
        float sink = 0;
        Paint color{};
        Rect view{};  // nodes outside needn't be drawn; empty: no limit
    };
    void Draw(const DrawPass& pass, Vec origin, bool isCanvas = false);
    // Pushes the groups of all parents and adds their number to `entered`. Returns the origin of the parent's content.
    Vec EnterParents(Painter& painter, int& entered) const;
    void Arrange(Vec newSize);  // the layout functions are in flow.cpp
    Vec Measure(Vec space, Vec fixed);
    Vec ToParent(Vec point) const;             // converts from the node's coordinates to those of the parent
    Vec WithoutPose(Vec point, Vec at) const;  // undoes the pose; `at` is the node's corner on the stage
    virtual Vec ContentShift() const { return {}; }
    Vec ShiftOf(const Node& inner) const { return inner.rules.absolute ? Vec{} : ContentShift(); }
    virtual bool TakesTouches() const;
    virtual bool ClaimsDrag(Vec direction) const;
    virtual void OnPress(const Touch& touch) { Pressed.Raise(touch); }
    virtual void OnDrag(const Touch& touch) { Dragged.Raise(touch); }
    virtual void OnRelease(const Touch& touch) { Released.Raise(touch); }
    virtual void OnTap(const Touch&) { Tapped.Raise(); }
    virtual void OnDragEnd(const Touch&) {}
    // Called when a touch begins, to stop scrolling. If it returns true, the touch isn't a tap.
    virtual bool Catch() { return false; }
    virtual bool OnWheel(Vec) { return false; }
    virtual void OnKey(KeyPress& press);
    virtual void OnTyped(std::string_view) {}
    virtual void OnFocus(bool) {}

    void ChangedLayout();

    static constexpr float Free = -1;  // a width or height that depends on the content

    Key hotkey{};    // acts like a tap; none by default
    float sink = 0;  // how far it is pressed into its edge

  protected:
    using Sizes = boost::container::small_vector<Vec, 12>;
    // Returns the size of the content. `given` has the width and height that are known, otherwise `Free`.
    virtual Vec MeasureContent(Vec given, Vec space);
    virtual void ArrangeContent();
    virtual void DrawContent(const DrawPass&, const Rect&) {}
    virtual void DrawChildren(const DrawPass& pass, const Rect& rect);
    Vec FlowChildren(Vec given, Vec space, Sizes& sizes) const;
    void PlaceChildren(const Sizes& sizes);

    void ChildrenChanged() override;
    void ActiveChanged() override;

    // Whether the children have unlimited space in this direction, as in a scroll view.
    virtual bool IsEndless(Flow) const { return false; }
    std::uint64_t DrawingId(int layer = 0) const { return id * 8 + static_cast<std::uint64_t>(layer); }
    Vec Size() const { return size; }

  private:
    Node* FindNode(std::string_view nodeName, bool (*isMeant)(Node&)) const;
    bool IsInFlow() const { return IsActive() && !rules.absolute; }
    Vec FlowRow(Vec inner, Vec gaps, Sizes& sizes) const;
    Vec FlowColumn(Vec inner, Vec gaps, Sizes& sizes) const;
    Vec FlowGrid(Vec inner, Sizes& sizes) const;
    Vec FlowWrap(Vec inner, Sizes& sizes) const;
    Vec FlowStack(Vec inner, Sizes& sizes) const;

    struct Measured {
        Vec space;
        Vec fixed;
        Vec size;
    };

    std::uint64_t id;
    LayoutRules rules;
    Look look;
    Pose pose;
    Vec corner;
    Vec size;
    std::array<Measured, 3> measured;
    unsigned char measuredCount = 0;  // valid entries in `measured`
    unsigned char measuredNext = 0;
    bool unarranged = true;
    bool visible = true;
    bool interactive = true;
    std::optional<bool> blocksInput;
    std::optional<int> order;
    Node* parentNode = nullptr;
    std::vector<Node*> nodes;
    std::shared_ptr<const LayoutPart> layoutPart;
};

// A node that is drawn in its own order. `CanvasesOf` returns them from back to front; the first one with order 0 is
// the root.
struct Canvas {
    Node* node;
    int order;
};
std::vector<Canvas> CanvasesOf(Node& root);

template <class T>
T* Node::FirstOf() const {
    for (Node* const node : nodes) {
        if (T* const found = dynamic_cast<T*>(node)) return found;
        if (T* const found = node->FirstOf<T>()) return found;
    }
    return nullptr;
}

}  // namespace Quenvel
