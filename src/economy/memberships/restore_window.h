#pragma once

#include "economy/rewards/access_kind.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Tells the player that the store has already sold them this membership, and restores it.
class RestoreWindow : public DefaultAnimatedWindow, public IParametrizedWindow<AccessKind>, public IOverlayWindow {
  public:
    void HandleParameters() override {}

  private:
    void OnCreated() override;
    void Restore();

    Element<Button> restoreButton{this, "restoreButton"};
};

}  // namespace Quenvel
