#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// A scroll view. A row scrolls horizontally, everything else vertically. With `pages = true`, it stops at whole pages,
// which have its own width or height; a short, slow drag returns to the page unless `easyTurns = true`. Children with
// `abs = true` don't scroll.
class Scroll : public Node {
  public:
    explicit Scroll(std::string nodeName = {});

    float Offset() const { return offset; }
    float Limit() const { return limit; }  // the largest offset
    void SetOffset(float newOffset);
    void GoTo(float newOffset);
    // Scrolls just far enough to show the whole node inside the padding, which may be covered by a header.
    void GoTo(const Node& inside);
    Signal<float> Scrolled;
    bool IsHeld() const { return state == State::Held; }  // the player is dragging it

    int Page() const;
    int Pages() const;
    void GoToPage(int page);
    Signal<int> PageChanged;

    Vec ContentShift() const override;
    bool TakesTouches() const override { return true; }
    bool ClaimsDrag(Vec direction) const override;
    void OnDrag(const Touch& touch) override;
    void OnDragEnd(const Touch& touch) override;
    // A swipe isn't a tap, even if there is nothing to scroll in its direction.
    void OnTap(const Touch& touch) override {
        if (!touch.hasMoved) Node::OnTap(touch);
    }
    bool Catch() override;
    bool OnWheel(Vec steps) override;
    const AttributeTable& Attributes() const override;

  protected:
    bool IsEndless(Flow) const override { return true; }
    Vec MeasureContent(Vec given, Vec space) override;
    void ArrangeContent() override;
    void DrawChildren(const DrawPass& pass, const Rect& rect) override;

  private:
    enum class State { Still, Held, Rolling, Going };
    bool IsSideways() const { return Rules().flow == Flow::Row; }
    float Along(Vec vector) const { return IsSideways() ? vector.x : vector.y; }
    float PageLength() const;
    bool HasOuter(bool sideways) const;  // true if it is inside another scroll view of this direction
    void Move(float newOffset);
    void SetState(State newState);
    void Step(double seconds);

    float offset = 0;
    float limit = 0;
    float target = 0;
    float pageLength = 0;  // as of the last layout
    float speed = 0;       // units per second
    float dragged = 0;     // since the last frame
    int pageBefore = 0;
    bool hasPages = false;
    bool turnsEasily = false;
    State state = State::Still;
    Connection stepping;
};

}  // namespace Quenvel
