#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/view/node.h"

namespace Quenvel {

enum class Key { None, Escape, Enter, Space, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, A, C, V, X };

struct KeyPress {
    Key key = Key::None;
    bool control = false;
    bool shift = false;
    bool isTaken = false;   // set by the handler that uses the key; the key isn't passed on then
    bool isRepeat = false;  // repeated while the key is held down; only text fields react to it
};

// Whether the node can neither be seen nor touched. A transparent node that explicitly blocks input isn't gone.
bool IsGone(const Node& node);

// Passes touches, mouse and keyboard to the nodes of the stage. A touch goes to the foremost node at its position that
// takes touches. When the touch becomes a drag, a scroll view or slider can take it over. The second tap of a double
// tap is ignored if the node that the first one hit is gone or covered, because the player didn't mean to tap the new
// one.
class Input : public Owner {
  public:
    static constexpr double maxTapInterval = 0.3;  // of a double tap, in seconds

    explicit Input(Node& stage) : root(stage) {}

    // Ignore all fingers except the first one.
    void PointerDown(Vec at, int finger = 0);
    void PointerMove(Vec at, int finger = 0);
    void PointerUp(Vec at, int finger = 0);
    void PointerCancel();
    void Wheel(Vec at, Vec steps);
    // Passes the key to the node with the focus and then to the others, from front to back, until a handler takes it.
    // Nodes behind one that covers the whole stage don't get it. Returns true if the key was taken.
    bool PressKey(KeyPress press);
    void TypeText(std::string_view text);

    void Tap(Vec at) {
        PointerDown(at);
        PointerUp(at);
    }
    void Tap(Node& node) { Tap(node.OnStage().Middle()); }

    // Whether the second tap on the same node is being handled.
    bool IsDoubleTap() const { return isDoubleTap; }
    Vec LastTapPosition() const { return lastTap.at; }

    void SetFocus(Node* node);
    Node* Focus() const { return focus.Get(); }

    // Returns all nodes at a point from front to back, including those that don't take touches.
    std::vector<Node*> NodesAt(Vec at) const;

  private:
    // Called for each node, with the point in the coordinates of that node. Returns true to stop.
    using Visitor = std::function<bool(Node& node, Vec at, const Rect& rect)>;
    void VisitFromFront(std::optional<Vec> at, const Visitor& visit) const;
    static bool Visit(Node& node, std::optional<Vec> at, Vec origin, const Visitor& visit, bool isCanvas);
    Node* FindTarget(Vec at) const;
    Node* FindTapTarget(Vec at) const;
    bool IsAt(const Ref<Node>& node, Vec at) const;
    bool MayTap(Vec at);
    void EndTouch(bool mayTap);

    Node& root;
    std::optional<int> finger;
    Touch touch;
    Ref<Node> under;    // the foremost node where the touch began
    Ref<Node> pressed;  // the node that will get the tap
    Ref<Node> dragged;
    Ref<Node> focus;
    Ref<Node> leftFocus;  // loses the focus at the end of the touch, which began elsewhere

    // The last tap, except those that a new button has ignored.
    struct {
        Vec at;
        Ref<Node> target;
        bool hadTarget = false;
    } lastTap;
    double lastTouch = -1;
    bool isDoubleTap = false;
};

}  // namespace Quenvel
