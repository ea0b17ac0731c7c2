#pragma once

#include <boost/json.hpp>

#include "engine/view/toggle.h"
#include "ui/sound/sound_settings.h"

namespace Quenvel {

// Binds a toggle to a stored setting: `Toggle { setting = "music" }`. Also works for "sounds" and "vibration".
class SettingSwitch : public Component {
  public:
    explicit SettingSwitch(const boost::json::value& name);

  private:
    void OnCreated() override;
    StoredSwitch& stored;
};

}  // namespace Quenvel
