#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// The first window after launch; the first real screen closes it. If the start takes long, it shows a progress bar.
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
