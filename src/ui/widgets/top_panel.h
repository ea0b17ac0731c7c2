#pragma once

#include <functional>
#include <string>

#include "core/game.h"
#include "engine/view/node.h"

namespace Quenvel {

// Shows the player's balance. A tap opens the shop unless it is already open.
//     Wallet { "wallet", owned = true, tickets = "", diamonds = "" }
class TopPanel : public Component {
  public:
    // Opens the shop. Set by the shop feature.
    struct Shop : Singleton<Shop> {
        std::function<void(const std::string& place)> open;
    };

  private:
    void OnCreated() override;
    static void OnClick();
};

}  // namespace Quenvel
