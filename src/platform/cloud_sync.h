#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/current.h"
#include "platform/cloud_server.h"
#include "platform/cloud_sums.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

// The game reads and writes the phone's copy of the player's data and never waits for a server. This keeps both in
// step: each change leaves a note beside it, in the same frame on the same disk; a task sends what is noted, all in one
// request that the server takes whole or not at all, and brings in what other phones have changed. What isn't sent yet
// wins over what comes in.
class CloudSync : public Current<CloudSync>, public Owner {
  public:
    explicit CloudSync(CloudServer* itsServer);  // none: only notes what a server will want to know later
    static bool WasInUse();

    // For the player who is signed in. A phone that has the player's data waits a moment at most for what is new; one
    // that doesn't, until they are here, can't be had, or it is that (real) time.
    Task<> Start(double until);

    // Ends once all is here that the server has. That may take until there is a network.
    Task<> CatchUp();
    // Data that came in from other phones, as they were before and are now.
    Signal<const CloudNode::Json&, const CloudNode::Json&> CameIn;

    // The first delivery of a payment that reaches the server counts; a phone that comes later takes its own back. So
    // that two don't try at the same time, the first that asks has half a minute for it. Who has paid doesn't wait for
    // a server that can't be reached.
    //     Yields whether this phone shall deliver it: once that is certain. False: it is delivered.
    Task<bool> TakePayment(std::string transaction);
    // Calls `give`. The server hears of all that it changes together with the payment.
    void Deliver(const std::string& transaction, boost::json::value what, const std::function<void()>& give);
    bool HasDelivery(const std::string& transaction) const;  // the server
    // Calls `give` for something that the player gets once, whichever phone gives it. `name` says what it is, the same
    // on all of them. Where another one has given it, too, the one that reaches the server later takes back the sums.
    void GiveOnce(const std::string& name, const std::function<void()>& give);
    // What was delivered to a player who turned out to have an account: it has nothing of it yet, and gets it anew.
    bool IsOwing() const { return isOwing; }
    std::map<std::string, boost::json::value> Owed() const;  // by transaction, as `Deliver` was told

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
    // Sums, by their paths: what two phones add and take away at the same time counts on both.
    struct Counting {
        CountedMembers members;  // of records
        std::string period;      // the path of what changes when they begin anew; empty: they never do
    };
    std::map<std::string, Counting, std::less<>> sums;
    // What is never undone, by the ends of its paths: what it comes to where two phones have changed it.
    using Join = boost::json::value (*)(const boost::json::value& here, const boost::json::value& there);
    std::map<std::string, Join> joins;
    // Records whose values mean something only together. Where two phones have changed one, it is as that phone has it
    // that came further.
    struct Stories {
        std::string start;                // of their paths; then come the record and the value
        std::set<std::string> values;     // that belong together
        std::vector<std::string> howFar;  // numbers among them; the first one weighs most
    };
    Stories stories;

  private:
    using Paths = std::set<std::string, std::less<>>;

    // What the phone knows of the server's copy.
    struct State {
        std::int64_t revision = -1;    // none: they have never met
        std::int64_t ahead = 0;        // so many revisions the server has lost
        std::int64_t upTo = 0;         // the last note that was sent
        boost::json::object sums;      // as the server has them
        boost::json::object sendings;  // without an answer: each may still arrive while this revision holds
    };
    State Load() const;
    void Save(const State& state) const;

    void Note(const CloudTree::Change& change);
    void NoteValue(std::string_view path, bool isNew);
    void NoteAll();
    void Forget(std::int64_t upTo);
    void Confirm(State& state, const std::string& sending);
    boost::json::object Notes() const { return Kept("unsent"); }

    Task<> Run();
    bool IsTime() const;
    Task<bool> Exchange();
    Task<bool> SignIn();
    Task<bool> Fetch();
    Task<bool> Send();
    Paths Choose(const boost::json::object& notes, const CloudTree::Values& values, State& state);
    void FindWhatIsRefused(const Paths& sent, std::int64_t revision);
    Task<> FetchLeaderboard();
    void TakeOver(const CloudServer::Reply& player, State& state);
    void ChooseStories(const boost::json::object& there, const CloudTree::Values& own);

    using Sums = std::map<std::string, double, std::less<>>;  // by path
    Sums ReadSums() const;
    boost::json::object Added(const std::function<void()>& give);
    Sums TakeBack(const CloudServer::Reply& player, bool isFirst);
    boost::json::object Kept(const char* name) const;
    boost::json::object Deliveries() const { return Kept("deliveries"); }

    CloudNode Player() const;
    CloudNode Own(const char* name) const;

    CloudServer* const server;
    std::string userId;
    std::int64_t lastNote = 0;
    bool isComingIn = false;
    bool isGone = false;  // the account was deleted elsewhere
    bool isOwing = false;
    // What the server doesn't take stays on the phone, and is tried again once it changes or the player returns.
    Paths refused;
    std::int64_t refusedAt = -1;  // the revision
    static constexpr std::size_t all = std::numeric_limits<std::size_t>::max();
    std::size_t mostAtOnce = all;
    double sendAt = std::numeric_limits<double>::infinity();
    double fetchAt = 0;
    double boardAt = 0;
    double nextTry = 0;
    Task<> running;
};

}  // namespace Quenvel
