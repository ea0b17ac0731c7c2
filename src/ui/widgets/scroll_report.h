#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/scene/scene.h"

namespace Quenvel {

// Reports how far down the player came in a scroll view, when its window closes and when the game is left:
//     Scroll { reportsScroll = "Books" }      also "Shop" and "Profile"
class ScrollReport : public Component {
  public:
    explicit ScrollReport(const boost::json::value& name);

  private:
    void OnCreated() override;
    void OnDisabled() override;
    void Send(const char* state);
    void SendClosed();

    const std::string list;
    const bool isShop;  // it is hidden and shown again while it is open
    int deepest = 0;    // percent
};

}  // namespace Quenvel
