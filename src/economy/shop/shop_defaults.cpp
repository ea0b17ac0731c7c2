#include "economy/shop/shop_defaults.h"

#include "analytics/screen_path.h"
#include "economy/shop/composed_shop_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void ShopDefaults::OpenShop(const std::string& place, std::function<void()> closed) {
    WindowsManager::OpenWindow<ComposedShopWindow>(place, GetScreenPath(), std::move(closed));
}

}  // namespace Quenvel
