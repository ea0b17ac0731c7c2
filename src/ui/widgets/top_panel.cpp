#include "ui/widgets/top_panel.h"

#include "ui/windows/windows_manager.h"
#include "userdata/user_data.h"

namespace Quenvel {

void TopPanel::OnCreated() {
    Root().Tapped.Connect(this, [] { OnClick(); });
    UserData* const data = UserData::Find();
    if (!data) return;
    for (Signal<const int&>* const changed :
         {&data->currencyData.TicketsAmountChanged, &data->currencyData.DiamondsAmountChanged})
        changed->Connect(this, [this](const int&) { Refresh(); });
    Refresh();
}

void TopPanel::Refresh() {
    const CurrencyData& currency = UserData::Get().currencyData;
    tickets->SetText(std::to_string(currency.ticketsAmount));
    diamonds->SetText(std::to_string(currency.diamondsAmount));
}

void TopPanel::OnClick() {
    const auto isShop = [](const DefaultWindow* window) {
        return ShortTypeName(typeid(*window)) == "ComposedShopWindow";
    };
    if (std::ranges::any_of(WindowsManager::GetOpenWindows(), isShop)) return;
    const std::string place = WindowsManager::GetTopWindowPath();
    if (const Shop& shop = Game::The<Shop>(); shop.open) shop.open(place.empty() ? "top_panel" : place);
}

}  // namespace Quenvel
