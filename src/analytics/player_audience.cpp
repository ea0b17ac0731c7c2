#include "analytics/player_audience.h"

#include "core/network/connectivity_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

Audience PlayerAudience() {
    UserData* const player = UserData::Find();
    return {.isMarketing = player && player->premiumData.isMarketing,
            .isListedAddress = ConnectivityService::IsListedIpPrefix(),
            .mediaSource = LocalSettings::MediaSource(),
            .campaign = LocalSettings::CampaignName(),
            .creative = LocalSettings::CreativeId()};
}

}  // namespace Quenvel
