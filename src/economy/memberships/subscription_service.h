#pragma once

#include <functional>
#include <string>

#include "core/services/game_services.h"

namespace Quenvel {

enum class AccessKind { PremiumAccess, VipPass, UltimatePass };
enum class SubscriptionPlacement { Dialog, AdsFree, BackButton, Challenges, Other };

// What the player has subscribed to. Nothing is on sale yet: an offer closes at once.
class SubscriptionService : public GameService {
  public:
    bool HasAccess(AccessKind kind) const;
    Signal<AccessKind, bool> AccessChanged;
    // Gives back what belongs to the memberships that are active; false without any.
    bool RestorePurchases() const;

    bool HasOffer() const { return false; }  // what only members may do is open to all while there is none

    // Shows the first offer that fits the player. `closed` is called once, at once when there is none.
    void OpenSubscriptionWindow(SubscriptionPlacement placement, const std::string& place,
                                std::function<void()> closed);
};

}  // namespace Quenvel
