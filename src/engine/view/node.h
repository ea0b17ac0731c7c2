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

struct KeyPress;
struct LayoutPart;
class Node;

// What a kind of node understands in its layout, by name; see attributes.h.
using AttributeTable =
    std::unordered_map<std::string_view, std::function<void(Node& node, const boost::json::value& value)>>;

enum class Flow { Stack, Row, Column, Grid };
enum class Justify { Start, Center, End, Between };

// Width or height: what the content needs, a number of units, or all there is: of that `units` is the share, if given.
struct Length {
    enum Kind { Fit, Units, Fill };
    Kind kind = Fit;
    float units = 0;
    Length() = default;
    Length(float fixed) : kind(Units), units(fixed) {}
    Length(Kind of) : kind(of) {}
};

// Where a node stands in its parent, and how it places its children.
struct LayoutRules {
    Length w;
    Length h;
    Vec min;
    Vec max{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    float ratio = 0;  // height for each unit of width
    float grow = 0;   // share of what the others leave in a row or column
    Vec anchor;       // in a stack: 0 left or top, 1 right or bottom
    Vec shift;
    bool absolute = false;  // stands by its anchor, whatever its parent does with the others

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

// The rounded box that a node draws below its content.
struct Look {
    Paint fill;
    Paint fillBelow;  // makes a gradient
    Paint edge;
    float edgeHeight = 0;
    float radius = 0;
    Paint border;
    float borderWidth = 0;
    float shadowDown = 0;
    float shadowSize = 0;
    float shadowOpacity = 0;
    Paint pressed;   // the fill while a finger holds it down
    Paint color;     // of the texts in it that have none of their own
    float blur = 0;  // of what lies behind
    bool clip = false;
};

// Moves a node away from its laid-out place; nothing else on the screen moves.
struct Pose {
    float opacity = 1;
    Vec offset;
    Vec scale{1, 1};
    float turn = 0;  // degrees, clockwise, round its middle
    bool operator==(const Pose&) const = default;
};

// A finger or the mouse, in units of the stage.
struct Touch {
    Vec at;
    Vec start;
    Vec step;             // since the last report
    bool isLost = false;  // the phone took it away, for a call: nothing was meant by letting go
};

// An element of a screen: a rounded box with children. Layout, looks and behaviour come from a layout file, see
// `Layouts`; whatever changes here is laid out and drawn again with the next frame.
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
    // The fill of a box, the tint of a picture, the colour of a text.
    virtual Paint MainColor() const { return look.fill; }
    virtual void SetMainColor(Paint color) { ChangeLook().fill = color; }
    // How much of a picture, a bar or a slider is filled, 0 to 1.
    virtual float Filled() const { return 1; }
    virtual void SetFilled(float) {}
    // An invisible node keeps its place; an inactive one leaves it to the others.
    void SetVisible(bool isVisible) { visible = isVisible; }
    bool IsVisible() const { return visible; }

    // Nodes with an order are drawn in this order over the whole stage, with all that is in them; equal ones as they
    // stand in the tree. The rest lies with its parent, or at 0.
    void SetOrder(std::optional<int> drawingOrder) { order = drawingOrder; }
    std::optional<int> Order() const { return order; }

    // The first text or picture in it, for buttons, badges and other pieces.
    virtual void SetText(std::string_view markup);
    virtual void SetPicture(const std::string& names);

    // Below a node that is not interactive no button reacts.
    void SetInteractive(bool isInteractive) { interactive = isInteractive; }
    bool IsInteractive() const;
    // Whether touches reach what lies behind: unset, a fill stops them. `false` holds for everything in it.
    void SetBlocksInput(std::optional<bool> doesBlock) { blocksInput = doesBlock; }
    std::optional<bool> BlocksInput() const { return blocksInput; }

    Signal<> Tapped;
    Signal<const Touch&> Pressed;
    Signal<const Touch&> Dragged;
    Signal<const Touch&> Released;  // also when a drag took the touch away
    Signal<KeyPress&> KeyPressed;   // front first; whoever answers it says so

    // Where it is laid out, in its parent, and where it is on the stage at this moment. Both are right after a layout.
    Rect Place() const { return {corner.x, corner.y, size.x, size.y}; }
    Rect OnStage() const;  // if it is turned, all that it touches
    // The size it would take, before it is laid out or drawn.
    Vec NaturalSize(float width = std::numeric_limits<float>::max());

    Node* ParentNode() const { return parentNode; }
    const std::vector<Node*>& Nodes() const { return nodes; }
    // The nearest one below it, of this kind.
    template <class T = Node>
    T* FindNode(std::string_view nodeName) const {
        return dynamic_cast<T*>(FindNode(nodeName, [](Node& node) { return dynamic_cast<T*>(&node) != nullptr; }));
    }
    template <class T>
    T* FirstOf() const;

    // What its layout file says, for settings and copies.
    const std::shared_ptr<const LayoutPart>& Part() const { return layoutPart; }
    void SetPart(std::shared_ptr<const LayoutPart> from) { layoutPart = std::move(from); }
    // Takes one attribute of a layout file; false if it knows none of that name.
    bool Apply(std::string_view key, const boost::json::value& value);
    virtual const AttributeTable& Attributes() const;
    // Takes the attributes that the layout gives for a state, such as `on = { fill = "teal" }`, here and below.
    void ShowState(std::string_view state);

    // --- For the stage and for kinds of nodes ---
    struct DrawPass {
        Painter& painter;
        float sink = 0;
        Paint color{};
        Rect view{};  // what lies outside needs no drawing; empty: all does
    };
    void Draw(const DrawPass& pass, Vec origin, bool isCanvas = false);
    // Enters the groups of all its parents; gives where its parent's content starts.
    Vec EnterParents(Painter& painter, int& entered) const;
    void Arrange(Vec newSize);  // this and how children flow: flow.cpp
    Vec Measure(Vec room, Vec fixed);
    Vec ToParent(Vec point) const;             // from its own units
    Vec WithoutPose(Vec point, Vec at) const;  // a point of the stage as it is inside this node's own group
    virtual Vec ContentShift() const { return {}; }
    Vec ShiftOf(const Node& inner) const { return inner.rules.absolute ? Vec{} : ContentShift(); }
    virtual bool TakesTouches() const;
    virtual bool ClaimsDrag(Vec direction) const;
    virtual void OnPress(const Touch& touch) { Pressed.Raise(touch); }
    virtual void OnDrag(const Touch& touch) { Dragged.Raise(touch); }
    virtual void OnRelease(const Touch& touch) { Released.Raise(touch); }
    virtual void OnTap(const Touch&) { Tapped.Raise(); }
    virtual void OnDragEnd(const Touch&) {}
    virtual bool Catch() { return false; }  // a touch that begins stops what still rolls, and is no tap then
    virtual bool OnWheel(Vec) { return false; }
    virtual void OnKey(KeyPress& press);
    virtual void OnTyped(std::string_view) {}
    virtual void OnFocus(bool) {}

    void ChangedLayout();

    static constexpr float Free = -1;  // a width or height that the content decides

    int hotkey = 0;  // a `Key` that does what a tap does
    float sink = 0;  // how far it is pressed into its edge

  protected:
    using Sizes = boost::container::small_vector<Vec, 12>;
    // The size of a node whose width or height is not given.
    virtual Vec MeasureContent(Vec given, Vec room);
    virtual void ArrangeContent();
    virtual void DrawContent(const DrawPass&, const Rect&) {}
    virtual void DrawChildren(const DrawPass& pass, const Rect& rect);
    Vec FlowChildren(Vec given, Vec room, Sizes& sizes) const;
    void PlaceChildren(const Sizes& sizes);

    void ChildrenChanged() override;
    void ActiveChanged() override;

    // A scroll view gives its children endless room.
    virtual bool IsEndless(Flow) const { return false; }
    std::uint64_t DrawingId(int layer = 0) const { return id * 8 + static_cast<std::uint64_t>(layer); }
    Vec Size() const { return size; }

  private:
    Node* FindNode(std::string_view nodeName, bool (*isMeant)(Node&)) const;
    bool InFlow() const { return IsActive() && !rules.absolute; }
    Vec FlowRow(Vec inner, Vec gaps, Sizes& sizes) const;
    Vec FlowColumn(Vec inner, Vec gaps, Sizes& sizes) const;
    Vec FlowGrid(Vec inner, Sizes& sizes) const;
    Vec FlowStack(Vec inner, Sizes& sizes) const;

    struct Measured {
        Vec room;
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
    unsigned char measuredCount = 0;  // of those kept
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

// What is drawn in an order of its own, from back to front; the first of order 0 is the root itself.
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
