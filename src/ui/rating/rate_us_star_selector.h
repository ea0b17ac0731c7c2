#pragma once

#include <array>

#include "engine/view/button.h"
#include "engine/view/panel.h"

namespace Quenvel {

// A rating of one to five stars, drawn by the layout function `Stars`. Stars fill one after another and empty all at
// once.
class RateUsStarSelector : public Panel {
  public:
    int Stars() const { return chosen; }  // 0 if none are chosen yet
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
