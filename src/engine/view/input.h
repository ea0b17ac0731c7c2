#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/view/node.h"

namespace Quenvel {

enum class Key { None, Escape, Enter, Space, Tab, Backspace, Delete, Left, Right, Home, End, A, C, V, X };

struct KeyPress {
    Key key = Key::None;
    bool control = false;
    bool shift = false;
    bool isTaken = false;  // by whoever answered it: nobody behind hears of it
};

// What fingers, mouse and keyboard do to the stage. A touch goes to the foremost thing under it that takes touches;
// once it moves along a scroll view or slider, that takes it over.
class Input : public Owner {
  public:
    explicit Input(Node& stage) : root(stage) {}

    // Only the first finger counts.
    void PointerDown(Vec at, int finger = 0);
    void PointerMove(Vec at, int finger = 0);
    void PointerUp(Vec at, int finger = 0);
    void PointerCancel();
    void Wheel(Vec at, Vec steps);
    // Goes to the field with the focus, then from front to back until someone takes it. What covers the whole stage
    // keeps it from those behind.
    bool PressKey(KeyPress press);
    void TypeText(std::string_view text);

    void Tap(Vec at) {
        PointerDown(at);
        PointerUp(at);
    }
    void Tap(Node& node) { Tap(node.OnStage().Middle()); }

    void SetFocus(Node* node);
    Node* Focus() const { return focus.Get(); }

    // Everything whose place holds the point, from front to back, whether it takes touches or not.
    std::vector<Node*> NodesUnder(Vec at) const;

  private:
    // Gives each node with the point as that node's own coordinates have it, until the visitor says stop.
    using Visitor = std::function<bool(Node& node, Vec at, const Rect& rect)>;
    void VisitFromFront(std::optional<Vec> at, const Visitor& visit) const;
    static bool Visit(Node& node, std::optional<Vec> at, Vec origin, const Visitor& visit, bool isCanvas);
    Node* FindTarget(Vec at) const;
    void EndTouch(bool mayTap);

    Node& root;
    std::optional<int> finger;
    Touch touch;
    Ref<Node> under;    // where the touch began
    Ref<Node> pressed;  // who would take the tap
    Ref<Node> dragged;
    Ref<Node> focus;
};

}  // namespace Quenvel
