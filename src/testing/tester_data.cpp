#include "testing/tester_data.h"

#include "core/game_manager.h"
#include "engine/program/engine.h"
#include "platform/cloud_accounts.h"
#include "platform/folders.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// Detaches the player's data after the change. Otherwise the data that is saved on closing would partly restore a
// deleted player.
void TesterData::ApplyAndQuit(const std::function<void()>& change) {
    GameManager::Get().SaveNow();
    if (UserData* const data = UserData::Find()) {
        change();
        data->Bind(CloudNode());
    } else {
        change();
    }
    CloudTree::Get().SaveNow();
    DeviceSettings::Get().Flush();
    Engine::Close();
}

void TesterData::RemovePlayer() { CloudPlatformService::Player().Remove(); }

void TesterData::WipeDevice() {
    DeviceSettings::Get().RemoveAll();
    RemoveDownloads();
}

void TesterData::RemoveDownloads() {
    for (const char* const folder : {"bundles", "files", "pictures"}) {
        std::error_code error;
        std::filesystem::remove_all(Folders::Get().device / folder, error);
        if (error) spdlog::error("{} was not removed: {}", folder, error.message());
    }
}

void TesterData::SetMarketing(bool isMarketing) {
    UserData& data = UserData::Get();
    data.premiumData.isMarketing.Set(isMarketing);
    AttributionFromPushApiUserData& attribution = data.retentionData.attributionFromPushApiData;
    attribution.dataFromPushApiReceived.Set(true);
    for (Stored<std::string>* const text : {&attribution.campaignNameFromPushApi, &attribution.creativeIdFromPushApi,
                                            &attribution.mediaSourceFromPushApi}) {
        text->Edit().clear();
        text->Save();
    }
}

// If the account can't be deleted, for example because the player is signed out, signs in with the device and retries.
Task<> TesterData::DeleteAccount() {
    CloudAccounts& accounts = CloudAccounts::Get();
    const CloudNode player = CloudPlatformService::Player();
    if (co_await accounts.DeleteAccount() != CloudAccounts::Outcome::Done) {
        co_await accounts.SignIn(accounts.DeviceCredential());
        if (co_await accounts.DeleteAccount() != CloudAccounts::Outcome::Done) accounts.SignOut();
    }
    ApplyAndQuit([player] {
        player.Remove();
        WipeDevice();
    });
}

}  // namespace Quenvel
