#pragma once

#include <set>
#include <string>
#include <string_view>

#include "economy/rewards/reward_service.h"

namespace Quenvel {

// A player has signed up for our letters with this address.
struct EmailSubscribedEvent {
    std::string address;
};

// The offer to sign up for letters from the library, once for each player, with diamonds where they are switched on.
class EmailSubscription {
  public:
    struct EmailSubscriptionJsonData {
        int DiamondsReward = 0;
        bool GiveReward = false;
    };
    static EmailSubscriptionJsonData Data();
    static bool CanBeShown();
    static bool StaysOnDevice();  // no letters go out yet

    // Whether it can be an address of somebody who gets letters; one that was refused in this run can't.
    static bool IsValidEmail(std::string_view address);
    static bool HasFormOfAddress(std::string_view text);

    static void Accept(const std::string& address);
    // Counts. The fifth refusal ends the offer, in the player's favour; says whether it was that one.
    static bool Refuse(const std::string& address);

    // What the player has got at the end of the offer, to be seen; it is given already.
    static Outcome Present();

  private:
    static void Finish();
    std::set<std::string, std::less<>> usedMails;
};

}  // namespace Quenvel
