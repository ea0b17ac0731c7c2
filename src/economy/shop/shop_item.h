#pragma once

#include <functional>

#include "economy/rewards/products.h"
#include "engine/view/panel.h"
#include "ui/localization/text_localize_component.h"

namespace Quenvel {

// The content of a card in the shop.
struct ShopItemModel {
    GameProduct product;
    std::string price;
    std::string picture;  // empty to keep the picture of the layout
    int moreValue = 0;    // in percent
    ShopItemTag tag = ShopItemTag::None;
    bool isBelowMax = false;  // smaller than the last pack that the player bought; another background
    std::function<void(const GameProduct&)> buy;
};

// A card with a pack. The whole card is a button. Drawn by the layout function `PackCard`.
class ShopItem : public Panel {
  public:
    void Setup(ShopItemModel model);

  private:
    Element<Button> buyButton{this, "buyButton"};
    Element<Pic> icon{this, "icon", Optional};
    Element<Text> countLabel{this, "countLabel", Optional};
    Element<Text> x2Price{this, "x2Price", Optional};
    Element<Node> discount{this, "discount", Optional};
    Element<Text> discountText{this, "discountText", Optional};
    Element<Node> tags{this, "tags", Optional};
    Element<TextLocalizeComponent> tag{this, "tag", Optional};
    Element<Text> priceLabel{this, "priceLabel"};
};

// A title and the packs of one kind. Element: item.
class ShopItemsBlock : public Panel {
  public:
    // Hides the block if there are no packs.
    void Setup(const std::vector<ShopItemModel>& models);

  private:
    Copies<ShopItem> items{this, "item"};
};

}  // namespace Quenvel
