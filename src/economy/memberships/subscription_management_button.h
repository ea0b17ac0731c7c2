#pragma once

#include <boost/json.hpp>

#include "engine/scene/scene.h"

namespace Quenvel {

// Makes a button open the web page on which members change or cancel their membership: `managesMembership = "shop"` or
// `"settings"`, for which remote configuration has the addresses. Only members see the button.
class SubscriptionManagementButton : public Component {
  public:
    explicit SubscriptionManagementButton(const boost::json::value& attributeValue);

  private:
    void OnCreated() override;
    void Refresh();
    void Open() const;
    std::string Address() const;  // empty if the player isn't a member or no address is configured

    const std::string place;
};

}  // namespace Quenvel
