#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/current.h"
#include "platform/cloud_server.h"
#include "platform/sync/grants.h"
#include "platform/sync/merge.h"
#include "platform/sync/unsent_changes.h"

namespace Quenvel {

// Syncs the player's data with the server. The game reads and writes the copy on this device, so it doesn't have to
// wait for the network. ARCHITECTURE.md describes the protocol.
class CloudSync : public Current<CloudSync>, public Owner {
  public:
    explicit CloudSync(CloudServer* cloudServer);  // with nullptr, only records changes for a later run with a server
    static bool WasInUse();

    MergeRules rules;
    // The names on the server of the numbers on the leaderboard, by their paths in the player's data.
    std::map<std::string, std::string, std::less<>> publicNumbers;

    // Syncs the data of the signed-in player from now on. If the device has the data, waits at most a second for
    // changes. Otherwise waits for the data until the request fails or the real time is `until`.
    Task<> Start(double until);
    // Ends when the device has everything that the server has, which can take until there is a network.
    Task<> CatchUp();
    // Raised when data from other devices was merged, with the player's data before and after.
    Signal<const json::value&, const json::value&> DataMerged;

    // Returns whether this device must deliver the payment; false if it was delivered already. The first device that
    // asks has 30 seconds to deliver it before another one may. If the server can't be reached, returns true.
    Task<bool> ClaimPayment(std::string transaction);
    // Calls `give`, and sends everything that it changes together with the payment. `what` describes the delivery, so
    // that it can be repeated.
    void Deliver(const std::string& transaction, json::value what, const std::function<void()>& give);
    bool IsDeliveryConfirmed(const std::string& transaction) const { return grants.IsConfirmed(transaction); }
    // Calls `give` for something that several devices may give under the same name. Only the first one counts.
    void GrantOnce(const std::string& name, const std::function<void()>& give) { grants.GrantOnce(name, give); }
    // Payments that were delivered before the device found the player's account. The account lacks them, so they must
    // be delivered again. By transaction, with their `what`.
    bool HasUnsentDeliveries() const { return !grants.unsentDeliveries.empty(); }
    std::map<std::string, json::value> UnsentDeliveries() const { return grants.unsentDeliveries; }

    // Whether the account was deleted elsewhere. The player then continues with the copy on this device, which is no
    // longer sent.
    bool IsAccountGone() const { return isGone && HasSynced(); }
    // Whether the player has started offline and this device turned out to have another account. The next start then
    // switches to it and adds what the account lacks.
    bool HasFoundAccount() const;
    void MoveTo(const std::string& userId);  // together with the data, unless that player has some

    bool HasSynced() const { return Load().revision >= 0; }
    void DeleteLocalData();

  private:
    struct Sending {
        std::int64_t upTo = 0;  // its last change
        json::object sums;      // as in `State`
        BOOST_DESCRIBE_CLASS(Sending, (), (upTo, sums), (), ())
    };
    // The last known state of the server's copy. Stored on disk.
    struct State {
        std::int64_t revision = -1;  // -1 before the first sync
        std::int64_t ahead = 0;      // the number of revisions that the server has lost
        std::int64_t upTo = 0;       // the last change that was sent
        json::object sums;           // and other values as the server has them, to compare when merging
        // Requests without a response, by name. Each may still arrive while the revision is the same.
        std::map<std::string, Sending> sendings;
        BOOST_DESCRIBE_CLASS(State, (), (revision, ahead, upTo, sums, sendings), (), ())
    };
    State Load() const { return player.ReadLocal<State>("state"); }
    void Save(const State& state) const { player.Local("state").Write(WriteValue(state)); }

    Task<> Run();
    double NextLeaderboardTime() const;
    Task<bool> Exchange();
    Task<bool> SignIn();
    Task<bool> Fetch();
    void Merge(const CloudServer::Response& response, State& state);
    Task<bool> Send();
    json::object BuildRequest(const std::vector<UnsentChanges::Change>& batch, const CloudTree::Values& values,
                              State& state, const std::string& name) const;
    void Confirm(State& state, const std::string& sending);
    Task<> FetchLeaderboard();

    CloudServer* const server;
    SyncedPlayer player;
    UnsentChanges unsent{player};
    Grants grants{player, unsent, rules, {}};
    bool isGone = false;
    double fetchAt = 0;  // these are real times
    double leaderboardAt = 0;
    double retryAt = 0;
    Task<> running;
};

}  // namespace Quenvel
