#pragma once

#include <functional>

#include "library/menu/menu_category.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

struct BackToReadData {
    std::vector<MenuCategoryInfo> rows;
    std::string place;  // in the book, for reports
    std::function<void()> goToMenu;
};

// Before the reader leaves a chapter: other books to go on with, or back to this one.
class BackToReadWindow : public DefaultAnimatedWindow,
                         public IOverlayWindow,
                         public IParametrizedWindow<BackToReadData> {
  public:
    // False when there is nothing to show; then the reader may simply leave.
    static bool TryOpen(std::function<void()> goToMenu);

    BackToReadWindow() : DefaultAnimatedWindow("BackToReadWindow") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void Quit();

    Element<Button> quit{this, "quit"};
    Copies<MenuCategory> rows{this, "row"};
};

}  // namespace Quenvel
