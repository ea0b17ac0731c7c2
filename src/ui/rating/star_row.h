#pragma once

#include <array>

#include "engine/view/button.h"
#include "engine/view/panel.h"

namespace Quenvel {

// Five stars to give, as the piece `Stars` draws them. They fill one after another and go out at once.
class RateUsStarSelector : public Panel {
  public:
    int Stars() const { return chosen; }  // 0: none chosen yet
    Signal<int> Chosen;

  private:
    Setting<float> pause{this, "pause", 0.07f};  // between two stars
    std::array<Element<Button>, 5> stars{{{this, "1"}, {this, "2"}, {this, "3"}, {this, "4"}, {this, "5"}}};

    void OnCreated() override;
    void Choose(int count);
    Task<> Fill();

    int chosen = 0;
};

}  // namespace Quenvel
