#pragma once

#include <optional>
#include <string>

#include "economy/memberships/free_choices.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The price tag of an answer or a photo: an amount of diamonds, or "free" while a membership covers it. The player pays
// exactly what the tag shows.
class ChatPrice : public Panel {
  public:
    void Show(int diamonds, bool inCapitals = false);
    // Returns false and changes nothing if the player can't pay. `wanted` is the player's name for the item; an offer
    // to buy diamonds shows it.
    bool Pay(const std::string& itemName, const std::string& text, const std::string& wanted);

  private:
    void OnCreated() override;
    void Refresh();
    std::string FreeLabel();

    Element<Node> priceIcon{this, "priceIcon"};
    Element<Text> price{this, "price"};

    int amount = 0;
    bool isUpperCase = false;
    bool isFree = false;
    std::optional<FreeChoices::Stock> stock;  // the free answers that pay for it, if any
};

}  // namespace Quenvel
