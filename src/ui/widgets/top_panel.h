#pragma once

#include <functional>
#include <string>

#include "engine/view/node.h"

namespace Quenvel {

// What the player owns: a tap opens the shop, unless it is open already.
//     Wallet { "wallet", owned = true, tickets = "", diamonds = "" }
class TopPanel : public Component {
  public:
    // The room with the shop fills in how it is opened. One per game.
    struct Shop {
        std::function<void(const std::string& place)> open;
    };

  private:
    void OnCreated() override;
    static void OnClick();
};

}  // namespace Quenvel
