#include "economy/ads/survey_offerwall_service.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/events/sections.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_config.h"
#include "economy/rewards/reward_service.h"
#include "platform/local_platform.h"
#include "userdata/events.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr const char* wall = "Pollwick";  // the name in analytics

struct SurveyConfig {
    static constexpr std::string_view file = "ads.json";
    std::string surveyToken;
};
BOOST_DESCRIBE_STRUCT(SurveyConfig, (), (surveyToken))

}  // namespace

bool SurveyOfferwallService::FeatureEnabled() {
    return RemoteConfigProvider::IsEnabled(keys::EnableSurveyOfferwall) &&
           IsSegmentMatch(UserData::Get().currentSegment,
                          RemoteConfigProvider::GetOrDefault<std::vector<std::string>>(keys::SurveyOfferwallData));
}

// The player's segment for this session is chosen after the start, so the surveys may be enabled later.
Task<bool> SurveyOfferwallService::Start() {
    SurveyWall& client = SurveyWall::Get();
    client.Initialized.Connect(this, [this] { SetAvailable(true); });
    client.Unavailable.Connect(this, [this](int code, const std::string& reason) {
        Logger::LogWarning(*this, "Placement Unavailable, expired placement: {} - {}", code, reason);
        SetAvailable(false);
    });
    client.Opened.Connect(this, [this] { OnOpened(); });
    client.Closed.Connect(this, [this] {
        AnalyticsSender::SendEvent(events::SectionClosed2(wall));
        OfferwallStatusChanged.Raise();
    });
    client.RewardsReceived.Connect(this, [this](const std::vector<int>& amounts) { GiveRewards(amounts); });
    EventsManager::Get().Subscribe<PaySegmentChangedEvent>(this, &SurveyOfferwallService::Configure);
    Configure();
    co_return true;
}

void SurveyOfferwallService::Configure() {
    if (isConfigured || !FeatureEnabled()) return;
    isConfigured = true;
    SurveyWall::Get().Configure(Config<SurveyConfig>().surveyToken, LocalPlatform::Get().accounts.UserId());
}

void SurveyOfferwallService::SetAvailable(bool isNowAvailable) {
    isAvailable = isNowAvailable;
    OfferwallStatusChanged.Raise();
}

bool SurveyOfferwallService::OfferwallReady() const { return isAvailable && SurveyWall::Get().CanShow(); }

void SurveyOfferwallService::ShowOfferwall(const std::string& fromPlace) {
    place = fromPlace;
    SurveyWall::Get().Show();
}

void SurveyOfferwallService::OnOpened() const {
    AnalyticsSender::SendEvent(events::OfferShownEventData("offerwall", wall, place));
    AnalyticsSender::SendEvent(events::OfferShown2({.screenId = wall, .path = place, .type = "offerwall"}));
}

void SurveyOfferwallService::GiveRewards(const std::vector<int>& amounts) const {
    for (const int amount : amounts)
        if (amount > 0)
            RewardService::Get().GrantRewards({RewardFactory::CreateDiamonds(amount)},
                                              {.analytics = {wall, fmt::format("{}/{}", wall, place), ""},
                                               .showWindow = true,
                                               .ui = RewardUIData{.desctiption = "Diamonds"},
                                               .checkOnOffer = true});
        else
            Logger::LogError(*this, "Ignored a survey's reward of {} diamonds", amount);
}

}  // namespace Quenvel
