#pragma once

#include <vector>

#include "economy/rewards/products.h"

namespace Quenvel {

class ComposedShopWindow;
class Node;

// A block of the shop, such as the packs of diamonds. `show` builds or refreshes its section of the window, activates
// it if there is anything to show, and returns the products that it sells.
struct ShopBlock {
    ShopBlockKind kind;
    const char* elementName;  // the node in the layout of the window
    std::vector<GameProduct> (*show)(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop);
};
const std::vector<ShopBlock>& ShopBlocks();

}  // namespace Quenvel
