#include "economy/ads/ad_unit.h"

#include <cmath>

#include "analytics/analytics_sender.h"
#include "analytics/events/ads.h"
#include "core/game_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr double appearTimeout = 10;  // seconds

// The differences between rewarded and interstitial ads.
struct Kind {
    const char* name;
    const LocalSetting<double>& revenue;  // not reported yet; stored on the device
    UserProperty (*shownCount)();
    UserProperty (*revenueSum)(double);
};
const Kind& KindOf(AdType type) {
    static const Kind rewarded{"rewarded", LocalSettings::rewardAdRevenue, properties::RewardedAdsWatched,
                               properties::AdRevenue};
    static const Kind interstitial{"interstitial", LocalSettings::interstitialAdRevenue,
                                   properties::InterstitialsWatched, properties::InterstitialAdRevenue};
    return type == AdType::Rewarded ? rewarded : interstitial;
}

}  // namespace

AdUnit::AdUnit(AdType adType, std::string unitId)
    : type(adType), id(std::move(unitId)), unreportedRevenue(KindOf(type).revenue.Get()) {
    AdsClient::Get().RevenuePaid.Connect(this, [this](const std::string& unit, double revenue) {
        if (unit == id) AddRevenue(revenue);
    });
    GameManager::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        if (isPaused) ReportRevenue();
    });
    ReportRevenue();
    Load();
}

void AdUnit::Load() { loading = LoadWithRetries(); }

Task<> AdUnit::LoadWithRetries() {
    for (;;) {
        const AdsClient::LoadedAd ad = co_await AdsClient::Get().Load(id);
        lastError = ad.error;
        lastFailure = ad.error.empty() ? "" : "load";
        failedLoads = ad.error.empty() ? 0 : failedLoads + 1;
        network = ad.network;
        if (ad.error.empty()) co_return;
        const double retryDelay = std::pow(2, std::min(6, failedLoads));
        spdlog::info("Loading an ad failed ({}): {}; the next attempt follows in {} s", KindOf(type).name, ad.error,
                     retryDelay);
        co_await Seconds(retryDelay);
    }
}

Task<AdResult> AdUnit::Show(AdRequest request) {
    AdResult shown;
    if (isOpening) co_return shown;  // a second quick tap is ignored
    if (!IsReady()) {
        spdlog::warn("There is no ad to show ({})", KindOf(type).name);
        ReportMissing(type, request, lastFailure, lastError, failedLoads);
        shown.isMissing = true;
        shown.watched.Set(false);
        co_return shown;
    }
    watched.Set(false);
    const AdsClient::Showing showing = AdsClient::Get().Show(id, type);
    shown.watched = showing.watched;
    ReportShown(request);
    const double deadline = FrameLoop::Get().RealTime() + appearTimeout;
    const auto isDecided = [&] { return showing.appeared.IsSet() || FrameLoop::Get().RealTime() > deadline; };
    isOpening = true;
    co_await Until(isDecided);
    isOpening = false;
    Load();
    if (!showing.appeared.IsSet() || !showing.appeared.Get()) {
        lastError = "did not appear";
        lastFailure = "display";
        if (showing.appeared.IsSet()) showing.watched.Set(false);
        shown.isMissing = true;
        co_return shown;
    }
    watched = showing.watched;
    // Seconds; the story waits for an interstitial, whose end may never be reported.
    constexpr double maxDuration = 120;
    const double end = FrameLoop::Get().RealTime() + maxDuration;
    const auto isOver = [&] {
        return showing.watched.IsSet() || (type == AdType::Interstitial && FrameLoop::Get().RealTime() > end);
    };
    co_await Until(isOver);
    co_return shown;
}

// --- Analytics -------------------------------------------------------------------------------------------------------

void AdUnit::ReportMissing(AdType type, const AdRequest& request, std::string_view failure, std::string_view error,
                           int failedLoads) {
    AnalyticsSender::SendEvent(
        events::AdLoadingFailed2({.reason = boost::describe::enum_to_string(request.placement, ""),
                                  .error = error,
                                  .failure = failure,
                                  .failedLoads = failedLoads,
                                  .type = KindOf(type).name,
                                  .path = request.screenPath}));
}

void AdUnit::ReportShown(const AdRequest& request) {
    const Kind& kind = KindOf(type);
    AnalyticsSender::SendEvent(events::AdsShown2({.type = kind.name,
                                                  .revenue = lastRevenue,
                                                  .network = network,
                                                  .kind = kind.name,
                                                  .place = request.place,
                                                  .path = request.screenPath}));
    if (type == AdType::Interstitial) AnalyticsSender::SendEvent(events::InterstitialShown());
    AnalyticsSender::SetUserProperty(kind.shownCount());
    AnalyticsSender::SetUserProperty(properties::AdsWatched());
    lastRevenue = 0;
    network.clear();
}

void AdUnit::AddRevenue(double revenue) {
    unreportedRevenue += revenue;
    KindOf(type).revenue.Set(unreportedRevenue);
    lastRevenue = revenue;
}

// Called when the game goes to the background, and at the next start in case that never happened.
void AdUnit::ReportRevenue() {
    if (unreportedRevenue <= 0) return;
    AnalyticsSender::SetUserProperty(KindOf(type).revenueSum(unreportedRevenue));
    unreportedRevenue = 0;
    KindOf(type).revenue.Set(0);
}

}  // namespace Quenvel
