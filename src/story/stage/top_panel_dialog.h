#pragma once

#include "engine/current.h"
#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The pause button at the top of the reading scene. It opens a panel with the sound settings and the way to the
// library, which closes when the story continues. The button fades while the player reads, until a tap brings it back;
// the remote configuration can hide it completely.
class TopPanelDialog : public Panel, public Current<TopPanelDialog> {
  public:
    void TogglePanel(const Node& button);  // the panel opens below this button, because the hero's phone has its own
    bool IsOpen() const { return isOpen; }

  private:
    void OnCreated() override;
    void OpenPanel(const Node& button);
    void ClosePanel();
    void ShowButtons();
    void HideButtons(float delay);
    void OnExitPressed();
    void GoToMenu();

    Setting<float> hideDelay{this, "hideDelay", 4};
    Element<Node> buttons{this, "buttons"};
    Element<Button> settingsButton{this, "settingsButton"};
    Element<Button> exitButton{this, "exitButton"};
    Element<Node> panel{this, "panel"};
    TweenHandle hiding;
    bool isOpen = false;
    bool hidesButton = false;
};

}  // namespace Quenvel
