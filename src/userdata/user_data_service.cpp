#include "userdata/user_data_service.h"

#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "core/logging/load_timing.h"
#include "core/time/game_time_service.h"
#include "platform/cloud_sync.h"
#include "platform/random_id.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/events.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/stored_details.h"

namespace Quenvel {

Task<bool> UserDataService::Start() {
    static const std::string request = "user_data";
    LoadTimingTracker::StartTimerForPlace(request);
    const CloudNode player = CloudPlatformService::Player();
    std::optional<json::value> stored;
    try {
        stored = player.Read();
    } catch (const std::exception& error) {
        LoadTimingTracker::StopTimerForPlace(request, error.what());
        throw;
    }

    auto loaded = std::make_unique<UserData>();
    if (stored) loaded->Load(*stored);
    loaded->Bind(player);
    loaded->userGuid.Set(NewGuid());
    data = std::move(loaded);
    if (CloudSync* const sync = CloudSync::Find())
        sync->DataMerged.Connect(data.get(), [to = data.get()](const json::value& before, const json::value& now) {
            to->LoadChanges(before, now);
            to->readerData.ResumeUnlimitedReading();
            to->retentionData.UpdateLoginStreak(GameTimeService::Now());
            EventsManager::Get().Publish(PlayerDataMergedEvent());
        });
    LoadTimingTracker::StopTimerForPlace(request, "");
    GameManager::Get().SaveOnFocusLoss(data.get(), [reader = &data->readerData] {
        reader->dialoguesReadCount.Save();
        CloudTree::Get().SaveNow();  // the device may stop the game before the next frame
    });
    co_return true;
}

}  // namespace Quenvel
