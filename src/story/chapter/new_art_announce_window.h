#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Announces that a book has new artwork. The first announcement that a player sees comes with a reward.
class NewArtAnnounceWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    NewArtAnnounceWindow() : DefaultAnimatedWindow("newArtModal") {}
    void Close() override;

  private:
    Element<Text> descriptionText{this, "descriptionText"};
    Element<Button> collectRewardButton{this, "collectRewardButton"};

    void OnCreated() override;
    void OnStarted() override;
    void OnBackKey() override;
    void Collect();
};

class NewArtAnnounceInBookChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
