#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// What the player can get besides books, a row for each thing. A page of the menu.
class OffersWindow : public DefaultWindow, public ICachedWindow {
  public:
    OffersWindow() : DefaultWindow("OfferList") {}
    void SetHidden(bool isHidden) override;

  private:
    void OnCreated() override;
    void OnBackKey() override { Close(); }
    void Refresh();
};

}  // namespace Quenvel
