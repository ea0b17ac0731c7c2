#include "chats/chats_onboarding_service.h"

#include <algorithm>

#include "core/config/remote_config_provider.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct ChatCampaignOnboardingDataContainer {
    std::vector<std::string> CampaignNames;  // creative IDs
    float StartDelaySeconds = 0;
};
BOOST_DESCRIBE_STRUCT(ChatCampaignOnboardingDataContainer, (), (CampaignNames, StartDelaySeconds))

// Returns nullopt if the chats are switched off.
std::optional<ChatCampaignOnboardingDataContainer> FindCampaign() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableChats)) return std::nullopt;
    return RemoteConfigProvider::Get<ChatCampaignOnboardingDataContainer>(keys::ChatCampaignOnboardingData);
}

}  // namespace

bool ChatsOnboardingService::FeatureEnabled() {
    const auto campaign = FindCampaign();
    if (!campaign) return false;
    const std::string& stored = UserData::Get().commonData.creativeId;
    const std::string creative = stored.empty() ? LocalSettings::CreativeId() : stored;
    return std::ranges::find(campaign->CampaignNames, creative) != campaign->CampaignNames.end();
}

Task<> ChatsOnboardingService::Initialize() {
    UserData& data = UserData::Get();
    const auto campaign = FindCampaign();
    if (!campaign || data.onboardingData.shown || !data.commonData.creativeId->empty()) co_return;
    const bool isInTime = co_await LocalSettings::WaitForCreativeId(campaign->StartDelaySeconds);
    if (!isInTime) data.onboardingData.disableChatOnboarding.Set(true);
}

}  // namespace Quenvel
