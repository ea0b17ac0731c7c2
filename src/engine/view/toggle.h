#pragma once

#include "engine/view/button.h"

namespace Quenvel {

// A switch, or one of a group of which one is on. Its layout gives the looks `on` and `off`, to anything in it too; an
// element called "knob" slides over.
class Toggle : public Button {
  public:
    using Button::Button;

    void SetOn(bool isOn);  // says nothing to those who listen
    bool IsOn() const { return on; }
    Signal<bool> Changed;  // by the player

    void OnTap(const Touch& touch) override;
    const AttributeTable& Attributes() const override;

  private:
    bool on = false;
    std::string group;
};

}  // namespace Quenvel
