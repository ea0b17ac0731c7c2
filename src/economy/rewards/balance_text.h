#pragma once

#include <boost/json.hpp>

#include "engine/scene/scene.h"
#include "userdata/sections/currency_data.h"

namespace Quenvel {

// What the player owns, always up to date: `balance = "diamonds"` or "tickets" on a text. Changes are counted up or
// down. Players who read without tickets see no number of them; those who have none left see when the next one comes.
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
