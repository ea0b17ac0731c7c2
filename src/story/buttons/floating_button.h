#pragma once

#include <functional>

#include "engine/loop/task.h"
#include "engine/view/panel.h"

namespace Quenvel {

// A button at the right edge of the reading scene. When the story needs the space, the button slides off the screen
// until only its icon is visible, which can still be tapped. Drawn by the layout function `FloatingButton`, which also
// lists the windows that the button stays in front of.
class FloatingButton : public Panel {
  public:
    virtual void Show() { Slide(false); }
    virtual void Hide() { Slide(true); }
    bool IsHidden() const { return isHidden; }

  protected:
    void OnCreated() override;
    virtual void OnButtonClick() = 0;
    void StartHidden();
    // Shows the button only the first time that this kind of button appears in a run of the game. Later ones start
    // hidden.
    void StartHiddenIfSeenBefore();
    // Slides the button out if it is hidden, and then calls `open`, unless another window has opened in the meantime.
    void OpenWhenShown(std::function<void()> open);
    Setting<float> slideSeconds{this, "slideSeconds", 0.5f};
    Setting<float> hiddenOpacity{this, "hiddenOpacity", 0.75f};

  private:
    float HiddenOffset() const;
    void Slide(bool shouldHide);
    bool isHidden = false;
    Task<> opening;
};

}  // namespace Quenvel
