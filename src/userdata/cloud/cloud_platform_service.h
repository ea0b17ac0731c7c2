#pragma once

#include <functional>
#include <map>
#include <string>

#include "core/services/game_services.h"
#include "platform/cloud_accounts.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

// The game's way to its servers: signs the player in, knows where the data stands, and fetches what is tuned from
// outside. Every step of the start may be repeated.
class CloudPlatformService : public GameService {
  public:
    // This device has no account yet: the first start, not one after a reinstall.
    bool IsNewAccount() const { return isNewAccount; }
    // This device had an account, and the servers know nothing of it.
    bool IsProgressLost() const { return isProgressLost; }

    // Nodes of the database of all players.
    static CloudNode Player();  // of the signed-in one
    static CloudNode Leaderboard();
    static CloudNode LeaderboardCount();

    // Names the content that the servers have for this game; also a folder there. A tester may choose another.
    static std::string ContentVersion();

    // Before requests that must prove who the player is.
    static Task<std::string> RefreshIdToken();

    // Ends once all is here that the player's other phones have sent.
    static Task<> CatchUp();
    // Several phones of a player may hear of the same payment. Yields whether this one shall deliver it; false: it is
    // delivered already.
    static Task<bool> TakePayment(std::string transaction);
    // Calls `give`: what it changes reaches the server together with the payment. `what` says enough to repeat it.
    static void Deliver(const std::string& transaction, boost::json::value what, const std::function<void()>& give);
    // Calls `give` for what the player gets once, whichever phone gives it. All phones know it by the same `name`; the
    // one that reaches the server later takes its own back.
    static void GiveOnce(const std::string& name, const std::function<void()>& give);
    // The server has this delivery. Before, no other phone knows of it, and the next start may find another account.
    static bool IsDeliveryCertain(const std::string& transaction);
    // The data of the player's account are here. Before, they may still come in, and lack what this phone has done.
    static bool IsAccountCertain();
    // What this phone has delivered before it knew the player's account, which lacks it. By transaction.
    static bool IsOwing();
    static std::map<std::string, boost::json::value> Owed();

  private:
    Task<bool> Start() override;
    Task<bool> SignIn(double until);
    void KeepAccount();
    Task<bool> CreateAccount();
    Task<> LinkDeviceCredential();
    Task<bool> fetchingValues;
    bool isNewAccount = false;
    bool isProgressLost = false;
};

}  // namespace Quenvel
