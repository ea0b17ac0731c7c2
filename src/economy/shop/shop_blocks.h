#pragma once

#include <vector>

#include "economy/rewards/products.h"

namespace Quenvel {

class ComposedShopWindow;
class Node;

// A part of the shop. `show` builds or refreshes what stands at its place, and yields what it sells; it makes the place
// active if there is anything to see.
struct ShopBlock {
    ShopBlockKind kind;
    const char* place;  // an element of the window
    std::vector<GameProduct> (*show)(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop);
};
const std::vector<ShopBlock>& ShopBlocks();

}  // namespace Quenvel
