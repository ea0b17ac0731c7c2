#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/scene/scene.h"

namespace Quenvel {

// Reports to analytics how far the player has scrolled, when the window closes and when the player leaves the game:
//     Scroll { reportsScroll = "Books" }      also "Shop" and "Profile"
class ScrollReport : public Component {
  public:
    explicit ScrollReport(const boost::json::value& name);

  private:
    void OnCreated() override;
    void OnDisabled() override;
    void UpdateDeepest();
    void Send(const char* state);
    void SendClosed();

    const std::string list;
    const bool isShop;    // the shop hides its list while it stays open, so hiding isn't closing
    bool isOpen = false;  // whether its window is open; a cached window may be destroyed long after it has closed
    int deepest = 0;      // percent
};

}  // namespace Quenvel
