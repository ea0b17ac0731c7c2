#pragma once

#include <functional>
#include <string>

#include "core/services/game_services.h"

namespace Quenvel {

enum class AdPlacement { SpinnerReward, AfterChapter, Choice, Ticket, Interstitial };

// Advertisements. There are none yet: what a reader would get for watching one comes at once.
class AdsService : public GameService {
  public:
    bool CanShowInterstitial() const { return false; }
    // `done` is called once, also when nothing was shown.
    void ShowInterstitial(std::function<void()> done, const std::string& /*place*/, const std::string& /*kind*/,
                          AdPlacement /*placement*/) {
        if (done) done();
    }
    bool IsRewardedAdReady() const { return true; }
    // `watched` hears whether it was seen to the end.
    void ShowRewardedAd(std::function<void(bool)> watched, const std::string& /*place*/, const std::string& /*kind*/,
                        AdPlacement /*placement*/) {
        watched(true);
    }
};

}  // namespace Quenvel
