#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// The mark on the way to the shop while the diamonds of the day wait there: `dailyDiamondsMark = true`.
class ShopNotification : public Component {
    void OnCreated() override;
    void Refresh();
};

}  // namespace Quenvel
