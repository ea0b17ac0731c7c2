#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A tutorial that is shown once: the library scrolls to the row with this week's chapters, and a hand points at it.
class ContentReleaseTutorialWindow : public DefaultWindow, public IOverlayWindow {
  public:
    ContentReleaseTutorialWindow() : DefaultWindow("ContentReleaseTutor") {}

  private:
    Element<Node> sectionOffset{this, "sectionOffset"};
    Element<Node> canvasGroup{this, "canvasGroup"};
    Element<Node> lit{this, "lit"};
    Element<Button> goToNewReleasesButton{this, "goToNewReleasesButton"};

    void OnCreated() override;
    void OnBackKey() override;
    Task<> ShowRow();
};

class ContentReleaseTutorialChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
