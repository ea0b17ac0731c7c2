#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// The badge on a button that leads to the shop, shown while the player can collect the daily diamonds:
// `dailyDiamondsMark = true`.
class ShopNotification : public Component {
    void OnCreated() override;
    void Refresh();
};

}  // namespace Quenvel
