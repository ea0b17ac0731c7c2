#include "userdata/user_data.h"

#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/user_data_service.h"

namespace Quenvel {

UserData* UserData::Find() {
    const UserDataService* const service = GameServices::Get<UserDataService>();
    return service ? service->Data() : nullptr;
}

void UserData::SetCurrentSegment(PaySegment segment) {
    if (segment > PaySegment::HighNP)
        if (const auto table = RemoteConfigProvider::Get<PaySegmentsConfig>(keys::PaySegmentsKey))
            segment = table->FindClosestSegment(std::max(*retentionData.sessionCount, 1) - 1,
                                                purchasingData.totalPurchasesSum, currentSegment);
    ForceSegment(segment);
}

void UserData::ForceSegment(PaySegment segment) {
    currentSegment.Set(segment);
    GameCore::Events().Publish(PaySegmentChangedEvent{segment});
}

}  // namespace Quenvel
