#include "ui/widgets/top_panel.h"

#include "core/scenes/scenes_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void TopPanel::OnCreated() {
    static_cast<Node&>(Object()).Tapped.Connect(this, [] { OnClick(); });
}

void TopPanel::OnClick() {
    const auto isShop = [](const DefaultWindow* window) {
        return ShortTypeName(typeid(*window)) == "ComposedShopWindow";
    };
    if (std::ranges::any_of(WindowsManager::GetOpenWindows(), isShop)) return;
    if (const Shop& shop = Shop::Get(); shop.open) shop.open(std::string(ScenesService::Active()));
}

}  // namespace Quenvel
