#pragma once

#include "engine/current.h"
#include "engine/view/panel.h"

namespace Quenvel {

class DefaultWindow;

// The progress in the chapter, as a line at the top of the screen. It stays in front of the hero's phone.
class ChapterProgressCanvas : public Panel, public Current<ChapterProgressCanvas> {
  public:
    void SetProgress(float share);

  private:
    void OnCreated() override;
    void OnTopWindowChanged(DefaultWindow* window);

    Element<ProgressBar> bar{this, "bar"};
};

}  // namespace Quenvel
