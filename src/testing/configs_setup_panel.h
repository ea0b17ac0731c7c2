#pragma once

#include <string>

#include "core/config/remote_keys.h"
#include "engine/view/panel.h"
#include "engine/view/text_field.h"
#include "engine/view/toggle.h"

namespace Quenvel {

// A remote value that a tester can change, drawn by the layout function `ConfigRow`. JSON opens in an editor.
class StartingSetupWindowItem : public Panel {
  public:
    void Setup(RemoteKey shown, int number);
    const std::string& Name() const { return configName; }

  private:
    Element<Text> index{this, "index"};
    Element<Text> label{this, "label"};
    Element<Text> enableText{this, "enableText"};
    Element<Toggle> toggle{this, "toggle"};
    Element<TextField> inputField{this, "inputField"};
    Element<Button> jsonEditorClick{this, "jsonEditorClick"};
    Element<Button> copyButton{this, "copyButton"};
    Element<Button> pasteButton{this, "pasteButton"};

    void OnCreated() override;
    void Refresh();
    void SetValue(const std::string& value);
    void Commit(const std::string& value);

    std::string configName;
    std::string lastValue;
};

// All remote values, newest first, with a search by name. Drawn by the layout function `ConfigsPanel`.
class ConfigsSetupPanel : public Panel {
  public:
    void Refresh();

  private:
    Element<Text> defaultConfigsText{this, "defaultConfigsText"};
    Element<TextField> searchInput{this, "searchInput"};
    Element<Toggle> styleToggle{this, "styleToggle"};
    Element<Button> exportConfigsButton{this, "exportConfigsButton"};
    Element<Button> importConfigsButton{this, "importConfigsButton"};
    Copies<StartingSetupWindowItem> rows{this, "row"};

    void OnCreated() override;
    void Import();
    void Filter(const std::string& query);
};

}  // namespace Quenvel
