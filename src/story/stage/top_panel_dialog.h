#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The button at the top of the reading scene. It unfolds a card with the sound's switches and the way to the library;
// the card folds back when the story goes on. For some readers the button itself hides until its place is tapped.
class TopPanelDialog : public Panel, public OneInScene<TopPanelDialog> {
  public:
    void TogglePanel(const Node& button);  // the card unfolds below it; the hero's phone has one of its own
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
    bool hides = false;
};

}  // namespace Quenvel
