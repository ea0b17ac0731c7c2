#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <optional>
#include <set>
#include <string>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/text/json.h"

namespace Quenvel {

// The player chooses to watch a rewarded ad. An interstitial ad appears without being asked for.
enum class AdType { Rewarded, Interstitial };
BOOST_DESCRIBE_ENUM(AdType, Rewarded, Interstitial)
template <>
inline constexpr bool isWrittenAsNumber<AdType> = true;

// The service for ads, which are identified by their ad unit. This stand-in shows a window of the game instead of real
// ads.
class AdsClient : public Current<AdsClient> {
  public:
    // Must be called before anything can be loaded.
    void Initialize(const std::string& userId, bool isSaleForbidden);
    bool IsInitialized() const { return !user.empty(); }
    // Whether advertisers are forbidden to sell the player's data.
    void ForbidDataSale(bool isForbidden) { saleForbidden = isForbidden; }
    bool IsDataSaleForbidden() const { return saleForbidden; }

    struct LoadedAd {
        std::string network;
        std::string error;  // empty if it can be shown
    };
    Task<LoadedAd> Load(std::string unit);
    bool IsReady(const std::string& unit) const { return loaded.contains(unit); }

    struct Showing {  // either may never be set
        Promise<bool> appeared;
        Promise<bool> watched;  // to its end
    };
    Showing Show(const std::string& unit, AdType type);
    // Raised for each ad that appears, with the revenue from it.
    Signal<const std::string& /*unit*/, double> RevenuePaid;

    // Lets tests decide the outcome of every ad. No window is shown then.
    enum class Forced { Watched, LeftEarly, DoesNotLoad, DoesNotAppear, NeverResponds, AppearsLate };
    std::optional<Forced> forced;
    // Shows a window in place of the ad, and returns whether the player stayed until the end. If empty, each ad counts
    // as watched immediately.
    std::function<Task<bool>(AdType)> play;

  private:
    Task<> Play(std::string unit, AdType type, Showing showing);

    std::string user;
    bool saleForbidden = false;
    std::set<std::string> loaded;
    Tasks showings;
};

}  // namespace Quenvel
