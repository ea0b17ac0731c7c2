#pragma once

#include <boost/json.hpp>

#include "engine/scene/scene.h"
#include "userdata/sections/currency_data.h"

namespace Quenvel {

// What the player owns, always up to date: `balance = "diamonds"` or "tickets" on a text. Changes are counted up or
// down. Whoever reads without tickets sees no number of them, and who has none left sees when the next one comes.
class BalanceText : public Component {
  public:
    explicit BalanceText(const boost::json::value& itsCurrency);

  private:
    void OnCreated() override;
    void OnEnabled() override { Show(); }
    void Follow();
    void Show();
    Task<> CountTo(int balance);
    void Write(int amount);
    int Balance() const;

    const Currency currency;
    int shown = 0;
};

}  // namespace Quenvel
