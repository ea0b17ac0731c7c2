#pragma once

#include <functional>

#include "economy/ads/ad_unit.h"
#include "engine/text/date_time.h"
#include "userdata/sections/reward.h"

namespace Quenvel {

// A reward for watching an ad, and the cooldown before the next one. All state is in the player's data, so nothing is
// lost if the button disappears.
struct AdReward {
    using Action = std::function<void()>;

    const char* place;  // for analytics
    AdPlacement placement;
    DateTime (*next)();  // when the next one is available: at most one cooldown from now, even if the clock was changed
    void (*pay)(Action seen);

    double SecondsLeft() const;  // 0 if an ad can be watched now
    // Shows an ad, grants the reward if it was watched to the end, and then calls `ended`. Calls `seen` when the player
    // has seen the reward.
    void Watch(const std::string& screenPath, std::function<void(bool isWatched)> ended, Action seen = {}) const;
};

namespace AdRewards {

extern const AdReward shopDiamonds;
extern const AdReward shopTicket;
extern const AdReward carousel;   // each ad gives the next reward of a list
extern const AdReward dailyBank;  // gives its reward when it is full

// The next rewards of the carousel, as many as are visible at once.
std::vector<Reward> NextCarouselRewards();
constexpr int ticketsForAd = 1;

}  // namespace AdRewards
}  // namespace Quenvel
