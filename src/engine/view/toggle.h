#pragma once

#include "engine/view/button.h"

namespace Quenvel {

// A switch, or an option in a group in which only one is on. Its layout defines the looks `on` and `off`, also for the
// elements in it. An element called "knob" slides from one side to the other.
class Toggle : public Button {
  public:
    using Button::Button;

    void SetOn(bool isOn);  // doesn't raise `Changed`
    bool IsOn() const { return on; }
    Signal<bool> Changed;  // when the player changes it

    void OnTap(const Touch& touch) override;
    const AttributeTable& Attributes() const override;

  private:
    bool on = false;
    std::string group;
};

}  // namespace Quenvel
