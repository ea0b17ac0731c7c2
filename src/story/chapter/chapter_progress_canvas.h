#pragma once

#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"

namespace Quenvel {

class DefaultWindow;

// How much of the chapter is read, as a line at the upper edge. It stays in front of the hero's phone.
class ChapterProgressCanvas : public Panel, public OneInScene<ChapterProgressCanvas> {
  public:
    void SetProgress(float share);

  private:
    void OnCreated() override;
    void OnTopWindowChanged(DefaultWindow* window);

    Element<ProgressBar> bar{this, "bar"};
};

}  // namespace Quenvel
