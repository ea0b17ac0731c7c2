#include "economy/shop/shop_item.h"

#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"

namespace Quenvel {

void ShopItem::Setup(ShopItemModel model) {
    const int amount = model.product.rewards.front().amount;
    if (!model.picture.empty()) icon->SetPicture(model.picture);
    countLabel->SetText(AmountText(amount));
    x2Price->SetActive(model.product.x2);
    x2Price->SetText(AmountText(amount / 2));
    discount->SetActive(model.moreValue > 0);
    discountText->SetText(Localization::Translate("TXT_SHOP_MORE", {std::to_string(model.moreValue)}));

    constexpr const char* texts[] = {"", "TXT_FIRST_PURCHASE", "TXT_SHOP_POPULAR", "TXT_BEST_VALUE"};
    const bool isTagged = model.tag != ShopItemTag::None;
    tags->SetActive(isTagged);
    if (isTagged) tag->SetTextId(texts[static_cast<int>(model.tag)]);
    priceLabel->SetText(model.price);
    buyButton->ShowState(isTagged ? "advised" : "usual");
    buyButton->ShowState(model.isBelowMax ? "smaller" : "larger");

    buyButton->Tapped.DisconnectAll();
    buyButton->Tapped.Connect(this, [model = std::move(model)] { model.buy(model.product); });
}

void ShopItemsBlock::Setup(const std::vector<ShopItemModel>& models) {
    items.Show(models, [](ShopItem& item, const ShopItemModel& model) { item.Setup(model); });
    Root().SetActive(!models.empty());
}

}  // namespace Quenvel
