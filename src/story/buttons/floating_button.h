#pragma once

#include "engine/view/panel.h"

namespace Quenvel {

// A button at the right edge of the reading scene. When the story needs the room it slides behind the edge up to its
// icon, where it can still be tapped. Its layout is the piece `FloatingButton`, which also says above which windows it
// stays.
class FloatingButton : public Panel {
  public:
    virtual void Show() { Slide(false); }
    virtual void Hide() { Slide(true); }
    bool Hidden() const { return hidden; }

  protected:
    void OnCreated() override;
    virtual void OnButtonClick() = 0;
    void StartHidden();
    // Once in a run of the game an offer tells what it is; in later scenes it begins behind the edge.
    void SlideOutOnce();
    static constexpr float slideTime = 0.3f;  // seconds

  private:
    float WayOut() const;  // to where it is hidden
    void Slide(bool isHidden);
    bool hidden = false;
};

}  // namespace Quenvel
