#include "economy/offers/shop_window_upsell.h"

#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/shop_prices.h"
#include "userdata/local_settings.h"

namespace Quenvel {

void MonoUpsellBlock::Setup(const Reward& bought) {
    Root().SetPicture(KindOf(bought.type).picture(1));
    oldCountText->SetText(AmountText(bought.amount));
    newCountText->SetText(AmountText(bought.amount * 2));
}

void ShopWindowUpsell::OnCreated() {
    UpsellWindow::OnCreated();
    buyButton->Tapped.Connect(this, [this] { Buy(twice); });
}

void ShopWindowUpsell::HandleParameters() {
    blocks.Show(parameters.rewards, [](MonoUpsellBlock& block, const Reward& reward) { block.Setup(reward); });
    const int diamonds = parameters.AmountOf(RewardType::Diamond) * 2;
    const int tickets = parameters.AmountOf(RewardType::Ticket) * 2;
    twice = GameProduct::CreateCurrencyPack("", parameters.storeId, diamonds, tickets);
    twice.placement = "1";

    const ShopService& shop = GameServices::Get<ShopService>();
    priceText->SetText(shop.GetPriceText(twice.storeId));
    const std::optional<double> usual = ShopPrices::AskedSeparately(diamonds, tickets);
    oldPriceText->SetActive(usual.has_value());
    if (usual) oldPriceText->SetText(shop.FormatPrice(twice.storeId, *usual));

    BeginReport("Upsell", LocalSettings::ThisRun().lastPurchasedInappUuid);
    report->Add(twice.ForReports());
    report->SendShown();
}

}  // namespace Quenvel
