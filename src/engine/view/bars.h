#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// A bar that is filled from the left.
class ProgressBar : public Node {
  public:
    using Node::Node;
    float Filled() const override { return filled; }
    void SetFilled(float share) override;
    const AttributeTable& Attributes() const override;

  protected:
    void DrawContent(const DrawPass& pass, const Rect& rect) override;

  private:
    float filled = 0;
    Paint bar;
};

// A slider for a value from 0 to 1. An element called "knob" marks the value, and a progress bar in the slider is
// filled up to it.
class Slider : public Node {
  public:
    using Node::Node;

    void SetValue(float newValue);  // doesn't raise `Changed`
    float Value() const { return value; }
    Signal<float> Changed;  // while the player drags the knob
    Signal<float> Settled;  // when the player lets go

    float Filled() const override { return value; }
    void SetFilled(float share) override { SetValue(share); }
    bool TakesTouches() const override { return true; }
    bool ClaimsDrag(Vec direction) const override { return direction.x != 0; }
    void OnDrag(const Touch& touch) override;
    void OnDragEnd(const Touch& touch) override;
    void OnTap(const Touch& touch) override;
    const AttributeTable& Attributes() const override;

  private:
    float value = 0;
};

}  // namespace Quenvel
