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
    bool isTaken = false;   // by whoever answered it: nobody behind hears of it
    bool isRepeat = false;  // by a key held down: for what is being written, not for buttons
};

// Neither seen nor touched. What is told to block touches does so however transparent it is.
bool IsGone(const Node& node);

// What fingers, mouse and keyboard do to the stage. A touch goes to the foremost thing under it that takes touches;
// once it moves along a scroll view or slider, that takes it over. The second tap of a double tap is meant for what the
// first one hit: if something else has come in its place since, nobody gets it.
class Input : public Owner {
  public:
    static constexpr double doubleTap = 0.3;  // seconds between its taps, at most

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

    // Whether the tap that is answered now is the second one on the same thing.
    bool IsDoubleTap() const { return isDoubleTap; }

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
    Node* FindTaker(Vec at) const;
    bool MayTap(Vec at);
    void EndTouch(bool mayTap);

    Node& root;
    std::optional<int> finger;
    Touch touch;
    Ref<Node> under;    // where the touch began
    Ref<Node> pressed;  // who would take the tap
    Ref<Node> dragged;
    Ref<Node> focus;

    // The last tap that was meant for what it hit.
    struct {
        Vec at;
        Ref<Node> taker;
        bool wasTaken = false;
    } meant;
    double lastTouch = -1;
    bool isDoubleTap = false;
};

}  // namespace Quenvel
