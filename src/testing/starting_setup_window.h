#pragma once

#include "testing/configs_setup_panel.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Shown to testers before the game starts, to change the player and the remote values. The start continues when it
// closes.
class StartingSetupWindow : public DefaultWindow {
  private:
    Element<TextField> playerIP{this, "playerIP"};
    Element<TextField> countryCode{this, "countryCode"};
    Element<TextField> language{this, "language"};
    Element<TextField> mediaSource{this, "mediaSource"};
    Element<TextField> campaignName{this, "campaignName"};
    Element<TextField> creativeName{this, "creativeName"};
    Element<TextField> bundleVersion{this, "bundleVersion"};
    Element<Toggle> isMarketing{this, "isMarketing"};
    Element<Toggle> skipOnboardingToggle{this, "skipOnboardingToggle"};
    Element<Toggle> ignoreLocalizedTagToggle{this, "ignoreLocalizedTagToggle"};
    Element<Toggle> controlSegmentationToggle{this, "controlSegmentationToggle"};
    Element<Toggle> configsCachingEnabledToggle{this, "configsCachingEnabledToggle"};
    Element<Toggle> crashReportsToggle{this, "crashReportsToggle"};
    Element<Toggle> darkMode{this, "darkMode"};
    Element<ConfigsSetupPanel> configsSetupPanel{this, "configsSetupPanel"};
    Element<Button> openDebugger{this, "openDebugger"};
    Element<Button> resetButton{this, "resetButton"};
    Element<Button> start{this, "start"};

    void OnCreated() override;
    void OnBackKey() override { Close(); }
    void ConnectTexts();
    void ConnectSwitches();
    void ConfirmReset();
};

}  // namespace Quenvel
