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

// One for which something is promised, or one that comes unasked.
enum class AdType { Rewarded, Interstitial };
BOOST_DESCRIBE_ENUM(AdType, Rewarded, Interstitial)
template <>
inline constexpr bool isWrittenAsNumber<AdType> = true;

// Who brings advertisements, each under the id of an ad unit. Nobody advertises yet: a window says so in their place.
class AdsClient : public Current<AdsClient> {
  public:
    // Nothing can be loaded before that.
    void Initialize(const std::string& userId, bool isSaleForbidden);
    bool IsInitialized() const { return !user.empty(); }
    // What advertisers learn of this player must not be sold.
    void ForbidSale(bool isForbidden) { saleForbidden = isForbidden; }
    bool IsSaleForbidden() const { return saleForbidden; }

    struct LoadedAd {
        std::string network;
        std::string error;  // empty: it can be shown
    };
    Task<LoadedAd> Load(std::string unit);
    bool IsReady(const std::string& unit) const { return loaded.contains(unit); }

    // Either may never be answered.
    struct Showing {
        Answer<bool> appeared;
        Answer<bool> watched;  // to its end
    };
    Showing Show(const std::string& unit, AdType type);
    // What an advertiser pays for one that was seen.
    Signal<const std::string& /*unit*/, double> RevenuePaid;

    // What becomes of every advertisement, without a window.
    enum class Forced { Watched, LeftEarly, DoesNotLoad, DoesNotAppear, NeverAnswers, AppearsLate };
    std::optional<Forced> forced;
    // Puts something in its place; yields whether the player stayed to the end. Without it each is watched at once.
    std::function<Task<bool>(AdType)> play;

  private:
    Task<> Play(std::string unit, AdType type, Showing showing);

    std::string user;
    bool saleForbidden = false;
    std::set<std::string> loaded;
    Tasks showings;
};

}  // namespace Quenvel
