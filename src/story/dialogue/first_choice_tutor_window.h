#pragma once

#include <array>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Explains choices to a new player in three panels. The third one gives the starting diamonds.
class FirstChoiceTutorWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    FirstChoiceTutorWindow() : DefaultAnimatedWindow("FirstChoiceTutorWindow") {}

  private:
    void OnCreated() override;
    void OnStarted() override { ReportPanel(); }
    void OnBackKey() override { Close(); }  // opens again at the next price
    void OnClick();
    void ReportPanel() const;
    Task<> AllowNext();

    Element<Button> button{this, "button"};
    Element<Node> firstPanel{this, "firstPanel"};
    Element<Node> secondPanel{this, "secondPanel"};
    Element<Node> thirdPanel{this, "thirdPanel"};
    Element<Text> thirdPanelText{this, "thirdPanelText"};
    Element<Node> hand{this, "hand"};
    std::size_t step = 0;
};

// Gives the starting diamonds and tickets, once per player: the flag and the reward are set in the same frame.
void GiveStartingCurrencies(const std::string& place);

}  // namespace Quenvel
