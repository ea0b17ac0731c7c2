#include "userdata/user_data_service.h"

#include "core/game_core.h"
#include "platform/random_id.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/stored_details.h"

namespace Quenvel {

Task<bool> UserDataService::Start() {
    const CloudNode player = CloudPlatformService::Player();
    Task<std::optional<json::value>> reading = player.Read();
    const std::optional<json::value> stored = co_await reading;

    auto loaded = std::make_unique<UserData>();
    if (stored) loaded->Load(*stored);
    loaded->Bind(player);
    loaded->userGuid.Set(NewGuid());
    data = std::move(loaded);
    GameCore::Manager().SaveWhenLeft(data.get(), [reader = &data->readerData] {
        reader->dialoguesReadCount.Save();
        CloudTree::Get().SaveNow();  // the phone may stop the game before the next frame
    });
    co_return true;
}

}  // namespace Quenvel
