#include "economy/offers/shop_window_upsell.h"

#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/shop_prices.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"

namespace Quenvel {

void MonoUpsellBlock::Setup(const Reward& bought) {
    Root().SetPicture(KindOf(bought.type).picture(1));
    oldCountText->SetText(AmountText(bought.amount));
    newCountText->SetText(AmountText(bought.amount * 2));
    currencyText->SetText(
        Localization::Translate(bought.type == RewardType::Diamond ? "TXT_UPSALE_DIAMONDS" : "TXT_UPSALE_TICKETS"));
}

void ShopWindowUpsell::OnCreated() {
    UpsellWindow::OnCreated();
    buyButton->Tapped.Connect(this, [this] { Buy(doubledPack); });
}

void ShopWindowUpsell::HandleParameters() {
    blocks.Show(parameters.rewards, [](MonoUpsellBlock& block, const Reward& reward) { block.Setup(reward); });
    const int diamonds = parameters.AmountOf(RewardType::Diamond) * 2;
    const int tickets = parameters.AmountOf(RewardType::Ticket) * 2;
    doubledPack = GameProduct::CreateCurrencyPack("", parameters.storeId, diamonds, tickets);
    doubledPack.placement = "1";

    const ShopService& shop = ShopService::Get();
    priceText->SetText(shop.GetPriceText(doubledPack.storeId));
    std::optional<double> regularPrice = ShopPrices::PriceInSeparatePacks(diamonds, tickets);
    if (regularPrice && !parameters.pack)  // not a one-time offer, so the player could also buy it twice
        regularPrice = std::min(*regularPrice, 2 * shop.GetPriceValue(doubledPack.storeId));
    oldPriceText->SetActive(regularPrice.has_value());
    if (regularPrice) oldPriceText->SetText(shop.FormatPrice(doubledPack.storeId, *regularPrice));

    CreateReport("Upsell", LocalSettings::ThisRun().lastPurchasedInappUuid);
    report->Add(doubledPack.ForReports());
    report->SendShown();
}

}  // namespace Quenvel
