#pragma once

#include "economy/offers/offer_pack_window.h"

namespace Quenvel {

// Shows one line, such as "700 → 1,400 diamonds".
class MonoUpsellBlock : public Panel {
  public:
    void Setup(const Reward& bought);

  private:
    Element<Text> oldCountText{this, "oldCountText"};
    Element<Text> newCountText{this, "newCountText"};
    Element<Text> currencyText{this, "currencyText"};
};

// Follows a purchase in the shop: offers the same pack (the parameter) again, with twice the contents.
class ShopWindowUpsell : public UpsellWindow, public IParametrizedWindow<GameProduct> {
  public:
    ShopWindowUpsell() : UpsellWindow("UpsellAfterShopInappWindow") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;

    GameProduct doubledPack;
    Copies<MonoUpsellBlock> blocks{this, "oneCurrencyBlock"};
    Element<Text> oldPriceText{this, "oldPriceText"};
    Element<Text> priceText{this, "priceText"};
    Element<Button> buyButton{this, "buyButton"};
};

}  // namespace Quenvel
