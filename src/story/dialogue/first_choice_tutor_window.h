#pragma once

#include <array>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Explains choices to a new reader in three notes. With the third come the starting diamonds.
class FirstChoiceTutorWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    FirstChoiceTutorWindow() : DefaultAnimatedWindow("FirstChoiceTutorWindow") {}

  private:
    void OnCreated() override;
    void OnStarted() override { ReportPanel(); }
    void OnBackKey() override { Close(); }  // the next paid answer explains it again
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

// Once for each player: marked and given in one frame.
void GiveStartingCurrencies(const std::string& place);

}  // namespace Quenvel
