#pragma once

#include <boost/describe.hpp>
#include <string>

#include "platform/ads_client.h"

namespace Quenvel {

// The purpose of an ad.
enum class AdPlacement {
    AdChoiceReward,
    SpinnerReward,
    Spin,
    AfterChapter,
    Daily2Logins,
    DailyChoices,
    DailyPremium,
    Daily5Ads,
    Shop,
    Ticket,
    Interstitial,
    BlockScreen,
    Choice,
    None
};
BOOST_DESCRIBE_ENUM(AdPlacement, AdChoiceReward, SpinnerReward, Spin, AfterChapter, Daily2Logins, DailyChoices,
                    DailyPremium, Daily5Ads, Shop, Ticket, Interstitial, BlockScreen, Choice, None)

struct AdRequest {
    std::string screenPath;
    std::string place;  // a short name for analytics, such as "crystals_shop"
    AdPlacement placement = AdPlacement::None;
};

// The result of a request to show an ad. An ad may still appear after it was reported as missing; `watched` is then set
// when it ends.
struct AdResult {
    bool isMissing = false;
    Promise<bool> watched;  // whether the player watched it to the end

    bool IsWatched() const { return watched.IsSet() && watched.Get(); }
};

// Keeps one ad loaded and shows it on request.
class AdUnit : public Owner {
  public:
    AdUnit(AdType adType, std::string unitId);

    const std::string& Id() const { return id; }
    bool IsReady() const { return AdsClient::Get().IsReady(id); }
    // An ad that doesn't appear within a timeout counts as missing. One that never ends counts as not watched when the
    // next one is shown.
    Task<AdResult> Show(AdRequest request);

    static void ReportMissing(AdType type, const AdRequest& request, std::string_view failure, std::string_view error,
                              int failedLoads);

  private:
    void Load();
    Task<> LoadWithRetries();
    void ReportShown(const AdRequest& request);
    void AddRevenue(double revenue);
    void ReportRevenue();

    const AdType type;
    const std::string id;
    int failedLoads = 0;  // since the last successful load
    std::string lastError;
    std::string lastFailure;  // "load", "display"
    std::string network;      // of the loaded ad
    bool isOpening = false;   // requested, but not visible yet
    Promise<bool> watched;    // of the last ad shown
    double lastRevenue = 0;
    double unreportedRevenue = 0;
    Task<> loading;
};

}  // namespace Quenvel
