#pragma once

#include <functional>

#include "economy/ads/ad_unit.h"
#include "engine/text/date_time.h"
#include "userdata/sections/reward.h"

namespace Quenvel {

// Something free that an advertisement brings, and the rest before the next one. All of it is in the player's data, so
// that it holds whatever becomes of the button.
struct AdReward {
    using Action = std::function<void()>;

    const char* place;  // in reports
    AdPlacement placement;
    DateTime (*next)();  // when there is another one; never further away than the rest takes, whatever the clock did
    void (*pay)(Action seen);

    double SecondsLeft() const;  // 0: it may be watched now
    // Pays what was watched to its end, once, and then calls `ended`; `seen` follows when the player has seen the
    // reward.
    void Watch(const std::string& screenPath, std::function<void(bool isWatched)> ended, Action seen = {}) const;
};

namespace AdRewards {

extern const AdReward shopDiamonds;
extern const AdReward shopTicket;
extern const AdReward carousel;   // each brings the next of a row of rewards
extern const AdReward dailyBank;  // pays when it is full

// What the next ones of the row bring.
std::vector<Reward> NextOfCarousel();
constexpr int ticketsForAd = 1;

}  // namespace AdRewards
}  // namespace Quenvel
