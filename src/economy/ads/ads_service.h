#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/services/game_services.h"
#include "economy/ads/ad_config.h"
#include "economy/ads/ad_unit.h"

namespace Quenvel {

// All advertisements of the game. They begin once the player has seen what the law asks for.
class AdsService : public GameService {
  public:
    AdsService();

    // Takes the list of ad units from remote configuration, and new units by it.
    void ApplyAdUnitsConfig();

    // For testers: another unit in place of the one there is.
    void CreateAdUnit(AdType type, const std::string& unitId);
    std::string AdUnitId(AdType type) const;  // empty: there is none

    bool IsRewardedAdReady() const { return rewarded && rewarded->IsReady(); }
    // `watched` hears whether it was seen to the end; when none appeared in time, first that it wasn't, and once more
    // if one still comes and is. Without a network the player is told so, and it hears nothing: nobody may lock a
    // button while it waits.
    void ShowRewardedAd(std::function<void(bool)> watched, const std::string& screenPath, const std::string& place,
                        AdPlacement placement);

    // Some players see none unasked.
    bool CanShowInterstitial() const;
    // `done` is called once, also when nothing was shown.
    void ShowInterstitial(std::function<void()> done, const std::string& screenPath, const std::string& place,
                          AdPlacement placement);

    // After an advertisement for something free that failed: looks for another one for some seconds. It publishes
    // `RewardedAdAvailableEvent` when there is one, or tells the player that there is none.
    void StartFreeAdTimer(AdPlacement placement, int seconds);
    void StopFreeAdTimer() { freeAdWait.Cancel(); }

    // How long the next free diamonds wait.
    int GetMinutesForNextFreeAd();
    void RefreshFreeAdCooldown();

    static int GetRewardedAdReward();  // in diamonds, for this player
    static bool IsAdWaitEnabled() { return false; }

    // What the next reward window gives again for an advertisement; set back after it.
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
