#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// The first thing on the screen, until the first real one closes it. When the start takes long a bar shows that it goes
// on.
class SplashWindow : public DefaultAnimatedWindow, public IPersistentWindow {
  public:
    SplashWindow() { openWithoutAnimation = true; }

  private:
    Element<Node> progress{this, "progress"};
    Element<ProgressBar> bar{this, "bar"};
    Setting<float> revealDelay{this, "revealDelay", 4};

    void OnCreated() override;
    Task<> Reveal();
    Task<> Fill(int amount, bool slowly);
    void Advance();
    void CoverAllButMessages();

    int percent = 0;
};

}  // namespace Quenvel
