#pragma once

#include <string>

#include "testing/cheat_main_panel.h"
#include "testing/configs_setup_panel.h"

namespace Quenvel {

// How the player became a tester.
enum class TesterKind { Developer, CustomUser, DeepLink };

// The testers' tools: a small round button above the game that opens pages of options. They are available only if
// `ShowCheats` is set in start.json.
class CheatWindow : public Panel {
  public:
    static void EnableTesterMode(TesterKind kind);  // until the program ends
    void OpenPage(std::string name);

  private:
    Element<Button> openButton{this, "openButton"};
    Element<Button> closeButton{this, "closeButton"};
    Element<Node> container{this, "container"};
    Element<Scroll> windows{this, "windows"};
    Element<CheatMainPanel> mainPanel{this, "mainPanel"};
    Element<TesterPage> page{this, "page"};
    Element<ConfigsSetupPanel> configsSetupPanel{this, "configsSetupPanel"};
    Element<Button> openDebugger{this, "openDebugger"};
    Element<Text> progressLabel{this, "progressLabel"};
    Element<Node> progress{this, "progress"};
    Element<Node> atTheEdge{this, "atTheEdge"};
    Copies<Button> quickButtons{this, "quickButton"};

    void OnCreated() override;
    void OnUpdate(double seconds) override;
    void Toggle();
    void ShowProgress();
    void ShowQuickButtons();

    std::string shownProgress;
    std::string shownPage = "Main";
    std::vector<std::string> shownQuick;
};

}  // namespace Quenvel
