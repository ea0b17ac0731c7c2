#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// The page of the menu with the current offers besides books.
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
