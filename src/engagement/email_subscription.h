#pragma once

#include <set>
#include <string>
#include <string_view>

#include "core/game.h"
#include "economy/rewards/reward_service.h"

namespace Quenvel {

// Published when the player has signed up for the newsletter.
struct EmailSubscribedEvent {
    std::string address;
};

// The offer to sign up for the newsletter. Each player gets it once. The configuration may add a reward in diamonds.
class EmailSubscription : public Singleton<EmailSubscription> {
  public:
    struct EmailSubscriptionJsonData {
        int DiamondsReward = 0;
        bool GiveReward = false;
    };
    static EmailSubscriptionJsonData Data();
    static bool CanBeShown();
    static bool StaysOnDevice();  // true while no newsletter server is configured, so the address isn't sent

    // Whether the address can be submitted. False for an address that was refused since the game started.
    static bool IsValidEmail(std::string_view address);
    static bool LooksLikeEmail(std::string_view text);

    static void Accept(const std::string& address);
    // Called when the server doesn't accept the address. After the fifth refusal, the offer ends and the player gets
    // the reward anyway. Returns true in this case.
    static bool Refuse(const std::string& address);

    // Describes the reward for the window that shows it. It has already been given.
    static Outcome RewardToShow();

  private:
    static void Finish();
    std::set<std::string, std::less<>> refusedAddresses;  // since the game started
};

}  // namespace Quenvel
