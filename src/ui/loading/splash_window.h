#pragma once

#include "engine/view/bars.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The first thing on the screen, until the first real one closes it. When the start takes long a bar shows that it goes
// on.
class SplashWindow : public Panel {
    Element<Node> progress{this, "progress"};
    Element<ProgressBar> bar{this, "bar"};
    Setting<float> revealDelay{this, "revealDelay", 4};

    void OnCreated() override;
    Task<> Reveal();
    Task<> Fill(int amount, bool slowly);
    void Advance();
    void Close();

    int percent = 0;
    bool closing = false;
};

}  // namespace Quenvel
