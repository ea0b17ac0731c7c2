#pragma once

#include "economy/rewards/access_kind.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The store says that the player has paid for this membership already: it can be restored.
class RestoreWindow : public DefaultAnimatedWindow, public IParametrizedWindow<AccessKind>, public IOverlayWindow {
  public:
    void HandleParameters() override {}

  private:
    void OnCreated() override;
    void Restore();

    Element<Button> restoreButton{this, "restoreButton"};
};

}  // namespace Quenvel
