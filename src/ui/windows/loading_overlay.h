#pragma once

#include <functional>

#include "core/game.h"
#include "engine/view/node.h"

namespace Quenvel {

// Covers the screen and blocks all touches during a slow operation. Calls aren't counted: one `Hide` removes it. If the
// operation takes long, the player can leave, and `onLeft` is called. That doesn't cancel the operation.
class LoadingOverlay : public Singleton<LoadingOverlay> {
  public:
    static void Show(std::function<void()> onLeft = {});
    static void Hide();
    static bool IsShown();

  private:
    Ref<Node> shown;
};

}  // namespace Quenvel
