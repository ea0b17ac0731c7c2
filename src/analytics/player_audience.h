#pragma once

#include "core/config/remote_config_provider.h"

namespace Quenvel {

// What is known now of where the player came from, for RemoteConfigProvider::audience.
Audience PlayerAudience();

}  // namespace Quenvel
