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

// Syncs the player's data with the server. The game reads and writes the copy on this phone and never waits for the
// network. ARCHITECTURE.md describes the protocol.
class CloudSync : public Current<CloudSync>, public Owner {
  public:
    explicit CloudSync(CloudServer* cloudServer);  // with nullptr, only records changes for a later run with a server
    static bool WasInUse();

    MergeRules rules;
    // The numbers on the leaderboard: their names on the server, by path in the player's data.
    std::map<std::string, std::string, std::less<>> publicNumbers;

    // Syncs the data of the signed-in player from now on. If the phone has the data, waits at most a second for
    // changes. Otherwise waits for the data until the request fails or the real time is `until`.
    Task<> Start(double until);
    // Ends when the phone has everything that the server has, which can take until there is a network.
    Task<> CatchUp();
    // Raised when data from other phones was merged, with the player's data before and after.
    Signal<const json::value&, const json::value&> DataMerged;

    // Returns whether this phone shall deliver the payment; false if it is delivered already. The first phone that asks
    // has 30 seconds to do so before another one may. If the server can't be reached, the phone delivers
    // immediately.
    Task<bool> ClaimPayment(std::string transaction);
    // Calls `give`, and sends everything that it changes together with the payment.
    void Deliver(const std::string& transaction, json::value what, const std::function<void()>& give);
    bool IsDeliveryConfirmed(const std::string& transaction) const { return grants.IsConfirmed(transaction); }
    // Calls `give` for something that the player gets only once. `name` identifies it on all phones.
    void GiveOnce(const std::string& name, const std::function<void()>& give) { grants.GiveOnce(name, give); }
    // Payments that were delivered before the phone found the player's account. The account lacks them, so they must be
    // delivered again.
    bool HasUnsentDeliveries() const { return !grants.unsentDeliveries.empty(); }
    std::map<std::string, json::value> UnsentDeliveries() const { return grants.unsentDeliveries; }  // by transaction

    // The account was deleted elsewhere. The player goes on with the copy on this phone, which isn't sent any more.
    bool IsAccountGone() const { return isGone && HasSynced(); }
    // The player has started offline, and this device turned out to have another account. The next start switches to it
    // and adds what the account lacks.
    bool HasFoundAccount() const;
    void MoveTo(const std::string& userId);  // together with the data, unless that player has some

    bool HasSynced() const { return Load().revision >= 0; }
    void DeleteLocalData();

  private:
    struct Sending {
        std::int64_t upTo = 0;  // its last change
        json::object sums;
        BOOST_DESCRIBE_CLASS(Sending, (), (upTo, sums), (), ())
    };
    // What the phone knows about the server's copy. Stored on disk.
    struct State {
        std::int64_t revision = -1;               // -1 before the first sync
        std::int64_t ahead = 0;                   // the number of revisions that the server has lost
        std::int64_t upTo = 0;                    // the last change that was sent
        json::object sums;                        // as the server has them
        std::map<std::string, Sending> sendings;  // unanswered; each may still arrive while the revision is the same
        BOOST_DESCRIBE_CLASS(State, (), (revision, ahead, upTo, sums, sendings), (), ())
    };
    State Load() const { return player.ReadLocal<State>("state"); }
    void Save(const State& state) const { player.Local("state").Write(WriteValue(state)); }

    Task<> Run();
    double NextLeaderboardTime() const;
    Task<bool> Exchange();
    Task<bool> SignIn();
    Task<bool> Fetch();
    void Merge(const CloudServer::Reply& reply, State& state);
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
