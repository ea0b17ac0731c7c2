#pragma once

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Leads from the story to the goals for what is bought, while there are any.
class TopUpLiveopsFloatingButton : public FloatingButton {
    void OnCreated() override;
    void OnButtonClick() override;
};

}  // namespace Quenvel
