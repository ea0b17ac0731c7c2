#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/current.h"
#include "platform/cloud_server.h"
#include "platform/sync/given_once.h"
#include "platform/sync/joining.h"
#include "platform/sync/unsent_notes.h"

namespace Quenvel {

// Keeps the phone's copy of the player's data, which the game reads and writes without ever waiting, in step with the
// server's, as ARCHITECTURE.md tells. What the game says of its values stands in `SharedValues`.
class CloudSync : public Current<CloudSync>, public Owner, public SharedValues {
  public:
    explicit CloudSync(CloudServer* itsServer);  // none: only notes what a server will want to know later
    static bool WasInUse();

    // For the player who is signed in. A phone that has the player's data waits a moment at most for what is new; one
    // that doesn't, until they are here, can't be had, or it is that (real) time.
    Task<> Start(double until);
    // Ends once all is here that the server has. That may take until there is a network.
    Task<> CatchUp();
    // Data that came in from other phones, as they were before and are now.
    Signal<const json::value&, const json::value&> CameIn;

    // Yields whether this phone shall deliver a payment, once that is certain; false: it is delivered. So that two
    // don't try at the same time, the first that asks has half a minute for it. Who has paid doesn't wait for a server
    // that can't be reached.
    Task<bool> TakePayment(std::string transaction);
    // Calls `give`. The server hears of all that it changes together with the payment.
    void Deliver(const std::string& transaction, json::value what, const std::function<void()>& give);
    bool HasDelivery(const std::string& transaction) const { return given.IsConfirmed(transaction); }  // the server
    // Calls `give` for something that the player gets once, whichever phone gives it. `name` says what it is, the same
    // on all of them.
    void GiveOnce(const std::string& name, const std::function<void()>& give) { given.GivePresent(name, give); }
    // What was delivered to a player who turned out to have an account: it has nothing of it yet, and gets it anew.
    bool IsOwing() const { return !given.owed.empty(); }
    std::map<std::string, json::value> Owed() const { return given.owed; }  // by transaction, as `Deliver` was told

    // The account was deleted elsewhere. The player goes on with the phone's copy, which brings nothing back.
    bool IsAccountGone() const { return isGone && HasMet(); }
    // This device has an account of its own, found after the player had begun without a network. The next start goes on
    // with it, and takes along what it doesn't have.
    bool HasFoundAccount() const;
    void MoveTo(const std::string& userId);

    bool HasMet() const { return Load().revision >= 0; }  // the server has had this player's data
    void Drop();                                          // the phone's copy of them

    // Numbers for the leaderboard: their paths in the player's data, and what the server calls them.
    std::map<std::string, std::string, std::less<>> publicNumbers;

  private:
    struct Sending {
        std::int64_t upTo = 0;  // the last note in it
        json::object sums;
        BOOST_DESCRIBE_CLASS(Sending, (), (upTo, sums), (), ())
    };
    // What the phone knows of the server's copy.
    struct State {
        std::int64_t revision = -1;               // none: they have never met
        std::int64_t ahead = 0;                   // so many revisions the server has lost
        std::int64_t upTo = 0;                    // the last note that was sent
        json::object sums;                        // as the server has them
        std::map<std::string, Sending> sendings;  // without an answer: each may still arrive while this revision holds
        BOOST_DESCRIBE_CLASS(State, (), (revision, ahead, upTo, sums, sendings), (), ())
    };
    State Load() const { return player.Kept<State>("state"); }
    void Save(const State& state) const { player.Own("state").Write(WriteValue(state)); }

    Task<> Run();
    double BoardAt() const;
    Task<bool> Exchange();
    Task<bool> SignIn();
    Task<bool> Fetch();
    void TakeOver(const CloudServer::Reply& theirs, State& state);
    Task<bool> Send();
    json::object Describe(const std::vector<UnsentNotes::Note>& notes, const CloudTree::Values& values, State& state,
                          const std::string& name) const;
    void Confirm(State& state, const std::string& sending);
    Task<> FetchLeaderboard();

    CloudServer* const server;
    SyncedPlayer player;
    UnsentNotes unsent{player};
    GivenOnce given{player, unsent, *this, {}};
    bool isGone = false;  // the account was deleted elsewhere
    double fetchAt = 0;
    double boardAt = 0;
    double nextTry = 0;
    Task<> running;
};

}  // namespace Quenvel
