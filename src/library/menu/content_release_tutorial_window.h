#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Shows once where the chapters of the week are: the library moves to their row, then a hand points at it.
class ContentReleaseTutorialWindow : public DefaultWindow, public IOverlayWindow {
  public:
    ContentReleaseTutorialWindow() : DefaultWindow("ContentReleaseTutor") {}

  private:
    Element<Node> sectionOffset{this, "sectionOffset"};
    Element<Node> canvasGroup{this, "canvasGroup"};
    Element<Button> goToNewReleasesButton{this, "goToNewReleasesButton"};

    void OnCreated() override;
    void OnBackKey() override;
    Task<> Lead();
};

class ContentReleaseTutorialChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
