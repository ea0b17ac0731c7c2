#pragma once

#include <functional>

#include "economy/rewards/products.h"
#include "engine/view/panel.h"
#include "ui/localization/text_localize_component.h"

namespace Quenvel {

// What a card of the shop shows.
struct ShopItemModel {
    GameProduct product;
    std::string price;
    std::string picture;  // empty: that of the layout
    int moreValue = 0;    // percent
    ShopItemTag tag = ShopItemTag::None;
    bool isBelowMax = false;  // smaller than what was bought last
    std::function<void(const GameProduct&)> buy;
};

// A pack that is pressed as a whole. Looks: the piece `PackCard`.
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

// Packs of one kind, below their title. Element: item.
class ShopItemsBlock : public Panel {
  public:
    // None: the block hides.
    void Setup(const std::vector<ShopItemModel>& models);

  private:
    Copies<ShopItem> items{this, "item"};
};

}  // namespace Quenvel
