#pragma once

#include <boost/json.hpp>

#include "engine/scene/scene.h"
#include "userdata/sections/currency_data.h"

namespace Quenvel {

// Shows the player's current balance in a text node: `balance = "diamonds"` or `"tickets"` in a layout. The number
// counts up or down to a new balance. Players with unlimited reading see "∞" tickets, and players without tickets see a
// countdown to the next free one.
class BalanceText : public Component {
  public:
    explicit BalanceText(const boost::json::value& attributeValue);

  private:
    void OnCreated() override;
    void OnEnabled() override { Show(); }
    void OnBalanceChanged();
    void Show();
    Task<> CountTo(int balance);
    void ShowAmount(int amount);
    int Balance() const;

    const Currency currency;
    int shownAmount = 0;
};

}  // namespace Quenvel
