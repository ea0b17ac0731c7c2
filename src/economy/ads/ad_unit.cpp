#include "economy/ads/ad_unit.h"

#include <cmath>

#include "analytics/analytics_sender.h"
#include "analytics/events/ads.h"
#include "core/game_core.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr double patience = 10;  // seconds until one that doesn't appear counts as missing

// What differs between the two kinds.
struct Kind {
    const char* name;
    const LocalSetting<double>& revenue;  // not reported yet; outlives the game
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

AdUnit::AdUnit(AdType ofType, std::string unitId)
    : type(ofType), id(std::move(unitId)), unreportedRevenue(KindOf(type).revenue.Get()) {
    AdsClient::Get().RevenuePaid.Connect(this, [this](const std::string& unit, double revenue) {
        if (unit == id) KeepRevenue(revenue);
    });
    GameCore::Manager().PauseChanged.Connect(this, [this](bool isPaused) {
        if (isPaused) ReportRevenue();
    });
    ReportRevenue();
    Load();
}

void AdUnit::Load() { loading = TryToLoad(); }

Task<> AdUnit::TryToLoad() {
    for (;;) {
        const AdsClient::LoadedAd ad = co_await AdsClient::Get().Load(id);
        lastError = ad.error;
        lastFailure = ad.error.empty() ? "" : "load";
        failedLoads = ad.error.empty() ? 0 : failedLoads + 1;
        network = ad.network;
        if (ad.error.empty()) co_return;
        const double pause = std::pow(2, std::min(6, failedLoads));
        spdlog::info("No advertisement ({}), {}; the next try follows in {} s", KindOf(type).name, ad.error, pause);
        co_await Seconds(pause);
    }
}

Task<AdShowing> AdUnit::Show(AdRequest request) {
    AdShowing shown;
    if (isComing) co_return shown;  // of two quick taps the first one counts
    if (!IsReady()) {
        spdlog::warn("There is no advertisement to show ({})", KindOf(type).name);
        ReportMissing(type, request, lastFailure, lastError, failedLoads);
        shown.isMissing = true;
        shown.watched.Set(false);
        co_return shown;
    }
    watched.Set(false);
    const AdsClient::Showing showing = AdsClient::Get().Show(id, type);
    shown.watched = showing.watched;
    ReportShown(request);
    const double deadline = FrameLoop::Get().RealTime() + patience;
    const auto isDecided = [&] { return showing.appeared.IsSet() || FrameLoop::Get().RealTime() > deadline; };
    isComing = true;
    co_await Until(isDecided);
    isComing = false;
    Load();
    if (!showing.appeared.IsSet() || !showing.appeared.Get()) {
        lastError = "did not appear";
        lastFailure = "display";
        if (showing.appeared.IsSet()) showing.watched.Set(false);
        shown.isMissing = true;
        co_return shown;
    }
    watched = showing.watched;
    constexpr double longest = 120;  // seconds; a story waits for an unasked one, whose end may never be reported
    const double end = FrameLoop::Get().RealTime() + longest;
    const auto isOver = [&] {
        return showing.watched.IsSet() || (type == AdType::Interstitial && FrameLoop::Get().RealTime() > end);
    };
    co_await Until(isOver);
    co_return shown;
}

// --- Reports ---------------------------------------------------------------------------------------------------------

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

void AdUnit::KeepRevenue(double revenue) {
    unreportedRevenue += revenue;
    KindOf(type).revenue.Set(unreportedRevenue);
    lastRevenue = revenue;
}

// When the game goes to the background, or at the next start if it never did.
void AdUnit::ReportRevenue() {
    if (unreportedRevenue <= 0) return;
    AnalyticsSender::SetUserProperty(KindOf(type).revenueSum(unreportedRevenue));
    unreportedRevenue = 0;
    KindOf(type).revenue.Set(0);
}

}  // namespace Quenvel
