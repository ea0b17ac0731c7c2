#pragma once

#include <functional>
#include <map>
#include <string>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "platform/cloud_accounts.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

// Signs the player in, fetches the remote values, and gives access to the player's data. With a players' server, it
// also coordinates the player's devices; without one, everything is confirmed immediately.
class CloudPlatformService : public GameService, public Current<CloudPlatformService> {
  public:
    // Whether this device had no account before; false after a reinstall.
    bool IsNewAccount() const { return isNewAccount; }
    // Whether this device had an account that the servers don't know any more.
    bool IsProgressLost() const { return isProgressLost; }

    static CloudNode Player();  // the signed-in player's data
    static CloudNode Leaderboard();
    static CloudNode LeaderboardCount();

    // The version of the content to download, which is also the name of its folder. Testers can choose another one.
    static std::string ContentVersion();

    // Returns a token that proves to other services who the player is. Call it before each request.
    static Task<std::string> RefreshIdToken();

    // Ends when the device has everything that the player's other devices have sent.
    static Task<> CatchUp();
    // Returns whether this device must deliver the payment; false if it was delivered already. Several devices may
    // learn of the same payment.
    static Task<bool> ClaimPayment(std::string transaction);
    // Calls `give`. Everything that it changes reaches the server together with the payment. `what` must be sufficient
    // to repeat the delivery, see `UnsentDeliveries()`.
    static void Deliver(const std::string& transaction, boost::json::value what, const std::function<void()>& give);
    // Calls `give` for something that several devices may give under the same name. Only the first one counts.
    static void GrantOnce(const std::string& name, const std::function<void()>& give);
    // Whether the server has received this delivery. Until then, no other device knows of it, and the next start may
    // switch to another account.
    static bool IsDeliveryConfirmed(const std::string& transaction);
    // Whether the device has the data of the player's account. Until then, that data may still arrive and replace
    // changes.
    static bool IsAccountSynced();
    // Payments that were delivered before the device found the player's account. The account lacks them, so they must
    // be delivered again. By transaction, with their `what`.
    static bool HasUnsentDeliveries();
    static std::map<std::string, boost::json::value> UnsentDeliveries();

  private:
    Task<bool> Start() override;
    Task<bool> SignIn(double until);
    void KeepAccount();
    Task<bool> CreateAccount(CloudAccounts::Outcome outcome);
    Task<> LinkDeviceCredential();
    Task<> fetchingValues;  // may continue after the start
    bool isNewAccount = false;
    bool isProgressLost = false;
};

}  // namespace Quenvel
