#pragma once

#include "economy/offers/offer_pack_window.h"

namespace Quenvel {

// A line of it: "700 → 1,400 diamonds".
class MonoUpsellBlock : public Panel {
  public:
    void Setup(const Reward& bought);

  private:
    Element<Text> oldCountText{this, "oldCountText"};
    Element<Text> newCountText{this, "newCountText"};
};

// After a purchase in the shop: the same pack once more, with twice as much in it. The parameter is what was bought.
class ShopWindowUpsell : public UpsellWindow, public IParametrizedWindow<GameProduct> {
  public:
    ShopWindowUpsell() : UpsellWindow("UpsellAfterShopInappWindow") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;

    GameProduct twice;
    Copies<MonoUpsellBlock> blocks{this, "oneCurrencyBlock"};
    Element<Text> oldPriceText{this, "oldPriceText"};
    Element<Text> priceText{this, "priceText"};
    Element<Button> buyButton{this, "buyButton"};
};

}  // namespace Quenvel
