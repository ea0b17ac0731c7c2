#include "economy/rewards/web_reader_reward.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/rewards/reward_service.h"
#include "ui/localization/localization.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct WebReaderReward {
    int diamondsPeriodDays = 0;
    int diamondsReward = 0;
    std::string rewardScreenHeaderKey;
};
BOOST_DESCRIBE_STRUCT(WebReaderReward, (), (diamondsPeriodDays, diamondsReward, rewardScreenHeaderKey))

WebReaderReward LoadConfig() { return RemoteConfigProvider::GetOrDefault<WebReaderReward>(keys::WebIntegrationData); }

}  // namespace

bool WebIntegrationFeatureRewardChecker::Check() {
    const UserData& player = UserData::Get();
    const WebReaderReward reward = LoadConfig();
    const bool isBeingWelcomed = ScenesService::IsGameSceneActive() && !player.onboardingData.rewardReceived;
    const DateTime now = GameTimeService::Now(), last = player.commonData.webIntegrationLastRewardReceivedDate;
    // A date more than a day in the future was stored while the clock was wrong.
    const bool isDue = last.PlusDays(std::max(1, reward.diamondsPeriodDays)) <= now || last > now.PlusDays(1);
    return player.onboardingData.cameFromFunnel && !isBeingWelcomed && reward.diamondsReward >= 1 && isDue;
}

void WebIntegrationFeatureRewardChecker::Show(std::function<void()> callbackOnClose) {
    if (!Check()) return callbackOnClose();
    const WebReaderReward reward = LoadConfig();
    Stored<DateTime>& last = UserData::Get().commonData.webIntegrationLastRewardReceivedDate;
    const std::string name = "web " + last->ToText();
    last.Set(GameTimeService::Now());
    RewardService::Get().GrantRewards(
        {RewardFactory::CreateDiamonds(reward.diamondsReward)},
        {.analytics = {"web_purchase", GetScreenPath(), "web_purchase"},
         .once = name,
         .showWindow = true,
         .ui = RewardUIData{.header = Localization::Translate(reward.rewardScreenHeaderKey)},
         .done = std::move(callbackOnClose)});
}

}  // namespace Quenvel
