#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/services/game_services.h"
#include "economy/ads/ad_config.h"
#include "economy/ads/ad_unit.h"
#include "engine/current.h"

namespace Quenvel {

// Shows all ads of the game. Starts after the player has answered the consent windows that the law requires.
class AdsService : public GameService, public Current<AdsService> {
  public:
    AdsService();

    // Reads the ad units from remote configuration again, after a tester has changed the device's address.
    void ApplyAdUnitsConfig();

    // Replaces the current unit. Public for the testers' tools.
    void CreateAdUnit(AdType type, const std::string& unitId);
    std::string AdUnitId(AdType type) const;  // empty if there is none

    bool IsRewardedAdReady() const { return rewarded && rewarded->IsReady(); }
    // Calls `watched` with whether the player has watched the ad to the end. If no ad appears in time, it is called
    // with `false`, and again with `true` if the player then watches a late ad. Without a network, the player sees a
    // message and `watched` is never called, so callers must not disable a button while they wait.
    void ShowRewardedAd(std::function<void(bool)> watched, const std::string& screenPath, const std::string& place,
                        AdPlacement placement);

    // Returns false for players who see no interstitials, such as members, and while none is loaded.
    bool CanShowInterstitial() const;
    // Calls `done` once, even if nothing was shown.
    void ShowInterstitial(std::function<void()> done, const std::string& screenPath, const std::string& place,
                          AdPlacement placement);

    // Waits up to `seconds` for an ad after one for a free reward has failed. Publishes `RewardedAdAvailableEvent` when
    // one is ready, or shows a message if there is none.
    void StartFreeAdTimer(AdPlacement placement, int seconds);
    void StopFreeAdTimer() { freeAdWait.Cancel(); }

    // The cooldown of the free diamonds.
    int GetMinutesForNextFreeAd();
    void RefreshFreeAdCooldown();

    static int GetRewardedAdReward();                // in diamonds, for this player
    static bool IsAdWaitEnabled() { return false; }  // whether the wheel waits until an ad is loaded

    // The placement of the ad that grants the rewards of the next reward window again. Reset afterwards.
    AdPlacement CurrentRewardPlacement = AdPlacement::None;

  private:
    Task<bool> Start() override;
    void Dispose() override;
    void MakeUnits();
    static Task<> Show(std::shared_ptr<AdUnit> unit, AdType type, AdRequest request, std::function<void(bool)> done);
    Task<> WaitForFreeAd(AdPlacement placement, int seconds);

    AdConfig config;
    std::shared_ptr<AdUnit> rewarded;
    std::shared_ptr<AdUnit> interstitial;
    Task<> freeAdWait;
};

}  // namespace Quenvel
