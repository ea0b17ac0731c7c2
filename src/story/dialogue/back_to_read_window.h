#pragma once

#include <functional>

#include "library/menu/menu_category.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

struct BackToReadData {
    std::vector<MenuCategoryInfo> rows;
    std::string place;  // position in the book, for analytics
    std::function<void()> goToMenu;
};

// Shown before the player leaves a chapter. It offers other books, and a way back to this one.
class BackToReadWindow : public DefaultAnimatedWindow,
                         public IOverlayWindow,
                         public IParametrizedWindow<BackToReadData> {
  public:
    // Returns false if there is nothing to show. Then the caller should leave the chapter itself.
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
