#pragma once

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Opens the rewards for purchases. Shown only while there are any to earn.
class TopUpLiveopsFloatingButton : public FloatingButton {
    void OnCreated() override;
    void OnButtonClick() override;
};

}  // namespace Quenvel
