#include "userdata/sections/ads_data.h"

#include "core/time/game_time_service.h"

namespace Quenvel {

bool AdsData::IsAdsFreeNow() const { return isAdsFree || GameTimeService::Now() < tempAdsFreeExpiredDate; }

}  // namespace Quenvel
