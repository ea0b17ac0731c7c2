#pragma once

#include <boost/describe.hpp>
#include <string>

#include "platform/ads_client.h"

namespace Quenvel {

// What an advertisement was shown for.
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
    std::string place;  // a short name of the spot, "crystals_shop"
    AdPlacement placement = AdPlacement::None;
};

// What became of one that was asked for. It may appear after it counted as missing: `watched` still hears of its end.
struct AdShowing {
    bool isMissing = false;
    Answer<bool> watched;  // to its end

    bool IsWatched() const { return watched.IsSet() && watched.Get(); }
};

// Keeps one advertisement of its kind at hand and shows it when it is asked for.
class AdUnit : public Owner {
  public:
    AdUnit(AdType ofType, std::string unitId);

    const std::string& Id() const { return id; }
    bool IsReady() const { return AdsClient::Get().IsReady(id); }
    // One that neither appears nor says why counts as missing after a while; one that never ends is left for the next.
    Task<AdShowing> Show(AdRequest request);

    static void ReportMissing(AdType type, const AdRequest& request, std::string_view failure, std::string_view error,
                              int failedLoads);

  private:
    void Load();
    Task<> TryToLoad();
    void ReportShown(const AdRequest& request);
    void KeepRevenue(double revenue);
    void ReportRevenue();

    const AdType type;
    const std::string id;
    int failedLoads = 0;  // since the last one that came
    std::string lastError;
    std::string lastFailure;  // "load", "display"
    std::string network;      // of the loaded one
    bool isComing = false;    // it was asked for and is not to be seen yet
    Answer<bool> watched;     // of the last one shown
    double lastRevenue = 0;
    double unreportedRevenue = 0;
    Task<> loading;
};

}  // namespace Quenvel
