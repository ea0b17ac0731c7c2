#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/view/node.h"

namespace Quenvel {

// A button that stands on its head while what it shows is open. It can move a panel away and back by itself:
//     Tappable { "hideButton", turnOnClick = { moves = "panel", distance = 400, seconds = .3 }, Icon { src = "down" } }
// or leave everything but itself to its window: turnOnClick = true, and `StateChanged`.
class ShowHideButton : public Component {
  public:
    explicit ShowHideButton(const boost::json::value& settings);

    bool Show() const { return isShown; }
    Signal<bool> StateChanged;

  private:
    void OnCreated() override;
    void OnButtonClick();

    std::string moved;
    float distance;
    float seconds;
    bool isShown = false;
};

}  // namespace Quenvel
