#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/view/node.h"

namespace Quenvel {

// A button that is turned upside down while its panel is open. It can move the panel itself:
//     Tappable { "hideButton", turnOnClick = { moves = "panel", distance = 400, seconds = .3 }, Icon { src = "down" } }
// With `turnOnClick = true`, it only turns itself and the window handles `StateChanged`.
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
