#pragma once

#include <functional>
#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// What the player owns, always up to date; a tap opens the shop, unless it is open already:
//     Wallet { "wallet", owned = true, tickets = "", diamonds = "" }
class TopPanel : public Panel {
  public:
    // Whoever has the shop says how it is opened. One per game.
    struct Shop {
        std::function<void(const std::string& place)> open;
    };

  private:
    void OnCreated() override;
    void Refresh();
    static void OnClick();

    Element<Text> tickets{this, "tickets"};
    Element<Text> diamonds{this, "diamonds"};
};

}  // namespace Quenvel
