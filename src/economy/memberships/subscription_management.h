#pragma once

#include <boost/json.hpp>

#include "engine/scene/scene.h"

namespace Quenvel {

// Leads members to the page where a membership is changed and ended: `managesMembership = "shop"` or "settings" on a
// button, by the places that remote configuration has an address for. It is there only for members.
class SubscriptionManagementButton : public Component {
  public:
    explicit SubscriptionManagementButton(const boost::json::value& itsPlace);

  private:
    void OnCreated() override;
    void Refresh();
    void Open() const;
    std::string Address() const;  // empty: there is none, or no need of one

    const std::string place;
};

}  // namespace Quenvel
