#pragma once

#include <optional>
#include <string>

#include "economy/memberships/free_choices.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The price of an answer or a photo, on the stub of its ticket: diamonds, or nothing while a membership pays. What it
// says is what is taken.
class ChatPrice : public Panel {
  public:
    void Show(int diamonds, bool inCapitals = false);
    // False: there is not enough, and nothing has changed. `wanted` says what the player tapped.
    bool Pay(const std::string& what, const std::string& text, const std::string& wanted);

  private:
    void OnCreated() override;
    void Refresh();
    std::string FreeLabel();

    Element<Node> priceIcon{this, "priceIcon"};
    Element<Text> price{this, "price"};

    int amount = 0;
    bool isUpperCase = false;
    bool isFree = false;
    std::optional<FreeChoices::Stock> stock;  // that pays
};

}  // namespace Quenvel
