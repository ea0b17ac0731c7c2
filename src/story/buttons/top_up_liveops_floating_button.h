#pragma once

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Opens the rewards for purchases. Shown only while there are any to earn. The first tap slides it out, and the window
// follows.
class TopUpLiveopsFloatingButton : public FloatingButton {
    void OnCreated() override;
    void OnStarted() override { StartHidden(); }
    void OnButtonClick() override;
};

}  // namespace Quenvel
