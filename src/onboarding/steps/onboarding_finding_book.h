#pragma once

#include "engine/view/panel.h"

namespace Quenvel {

// One step of the search: an hourglass, then a check mark.
class OnboardingFindingPoint : public Panel {
  public:
    Task<> Search();

  private:
    Element<Node> spinner{this, "spinner"};
    Element<Node> iconFinal{this, "iconFinal"};
    Element<Node> text{this, "text"};
};

// The search for a book, with a heart that fills up.
class OnboardingFindingBook : public Panel {
  public:
    Task<> Search();

  private:
    Task<> ShowPoints();

    Element<Node> heartLoadingBar{this, "heartLoadingBar"};
    Element<Text> heartPercentText{this, "heartPercentText"};
    Element<OnboardingFindingPoint> firstFindingPoint{this, "firstFindingPoint"};
    Element<OnboardingFindingPoint> secondFindingPoint{this, "secondFindingPoint"};
    Element<OnboardingFindingPoint> thirdFindingPoint{this, "thirdFindingPoint"};
};

}  // namespace Quenvel
