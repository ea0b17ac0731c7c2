#pragma once

#include "engine/view/panel.h"
#include "userdata/user_data.h"

namespace Quenvel {

// Switches the seasonal looks of past events on and off. Hidden if the player has none.
class SettingsRemoveCustomization : public Panel {
    Element<Toggle> defaultCustomization{this, "defaultCustomization"};
    Element<Toggle> christmasCustomization{this, "christmasCustomization"};
    Element<Toggle> loveSeasonCustomization{this, "loveSeasonCustomization"};
    Element<Toggle> everAfterCustomization{this, "everAfterCustomization"};

    void OnCreated() override;
    using Flags = std::vector<Stored<bool>*>;
    void BindToggle(Toggle& toggle, const char* setting, const Flags& flags);
};

}  // namespace Quenvel
