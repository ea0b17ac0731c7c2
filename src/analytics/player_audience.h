#pragma once

#include "core/config/remote_config_provider.h"

namespace Quenvel {

// Where the player came from, as far as it is known now. For RemoteConfigProvider::audience.
Audience PlayerAudience();

}  // namespace Quenvel
