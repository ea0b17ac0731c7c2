#pragma once

#include <array>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Asks once, when a reader leaves a first chapter, how it was so far.
class EarlyExitRateWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    EarlyExitRateWindow() : DefaultAnimatedWindow("EarlyExitRateWindow") {}
    static bool IsDue(int chapter);

  private:
    void OnCreated() override;
    void OnStarted() override;
    void Rate(std::size_t stars);
    void Submit();

    std::array<Element<Button>, 5> stars{{{this, "1"}, {this, "2"}, {this, "3"}, {this, "4"}, {this, "5"}}};
    Element<TextField> feedback{this, "feedback"};
    Element<Button> submit{this, "submit"};
    std::size_t rating = 0;
};

}  // namespace Quenvel
