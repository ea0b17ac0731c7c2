#include "platform/cloud_sync.h"

#include <cmath>

#include "engine/loop/frame_loop.h"
#include "engine/text/strings.h"
#include "platform/cloud_accounts.h"
#include "platform/random_id.h"

namespace Quenvel {

using Reply = CloudServer::Reply;

namespace {

constexpr double fetchEvery = 30;    // seconds: what other phones changed
constexpr double boardEvery = 60;    // while somebody looks at the leaderboard
constexpr double waitAtStart = 1;    // for a phone that has the data
constexpr double longestPause = 60;  // after failures
constexpr double leaseLasts = 30;    // of a payment, as guard.sql has it

// The server's names for values hold no dots, which would part them.
std::string ToServer(std::string_view path) { return ReplaceAll(std::string(path), ".", "%2E"); }
std::string NameOf(const std::string& transaction) { return ToServer(CloudTree::Encode({transaction})); }
CloudTree::Values FromServer(const json::object& named) {
    CloudTree::Values values;
    for (const auto& [name, text] : named)
        values[ReplaceAll(std::string(name), "%2E", ".")] = text.is_string() ? std::string(text.get_string()) : "";
    return values;
}

double Now() { return FrameLoop::Get().RealTime(); }

}  // namespace

CloudSync::CloudSync(CloudServer* itsServer) : server(itsServer), player{CloudAccounts::Get().UserId()} {
    FrameLoop::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        double& next = isPaused ? unsent.sendAt : fetchAt;
        next = std::min(next, Now());
    });
}

bool CloudSync::WasInUse() {
    try {
        return CloudTree::Get().Root().Child("server").Read().Take().has_value();
    } catch (const std::exception&) {  // unreadable now: nothing is written either
        return false;
    }
}

// --- The task --------------------------------------------------------------------------------------------------------

Task<> CloudSync::Start(double until) {
    running.Cancel();
    player.id = CloudAccounts::Get().UserId();
    unsent.GoOnAfter(Load().upTo);
    if (unsent.Last() > 0) unsent.sendAt = Now();
    given.LookWhatIsOwed();
    if (!server) co_return;
    if (State state = Load(); CloudTree::Get().WasDamaged() && state.revision > 0) {
        state.revision = 0;  // all that the server has comes in again
        Save(state);
    }

    const bool isHere = player.Data().Read().Take().has_value();
    if (!isHere && server->IsSignedIn(player.id)) {
        Task<bool> fetching = Fetch();
        co_await Until([&] { return fetching.IsDone() || Now() >= until; });
        if (fetching.IsDone()) fetching.Take();
    }  // whoever can't wait begins alone, and is joined with the account later
    fetchAt = isHere ? 0 : Now() + fetchEvery;
    running = Run();
    if (isHere && server->IsSignedIn(player.id))
        co_await Until([this, end = Now() + waitAtStart] { return fetchAt > 0 || nextTry > 0 || Now() >= end; });
}

double CloudSync::BoardAt() const {
    const bool isWanted = CloudTree::Get().Root().Child("leaderboard").IsFollowed();
    return isWanted ? boardAt : std::numeric_limits<double>::infinity();
}

Task<> CloudSync::Run() {
    for (int failures = 0;;) {
        co_await Until([this] {
            return !isGone && Now() >= nextTry && Now() >= std::min({fetchAt, unsent.sendAt, BoardAt()});
        });
        bool isDone = false;
        try {
            isDone = co_await Exchange();
        } catch (const std::exception& error) {
            spdlog::error("The player's data and the server's are not in step: {}", error.what());
        }
        failures = isDone ? 0 : failures + 1;
        if (!isDone) nextTry = Now() + std::min(std::ldexp(1, failures), longestPause);
    }
}

Task<bool> CloudSync::Exchange() {
    if (!server->IsSignedIn(player.id) && !co_await SignIn()) co_return false;
    if ((Now() >= fetchAt || !HasMet()) && !co_await Fetch()) co_return false;
    if (Now() >= unsent.sendAt && !co_await Send()) co_return false;
    if (Now() >= BoardAt()) co_await FetchLeaderboard();
    co_return true;
}

// An account that the server knew and doesn't know any more was deleted, and doesn't come back; or it is younger than a
// backup that was restored, and is made anew.
Task<bool> CloudSync::SignIn() {
    using Outcome = CloudAccounts::Outcome;
    CloudAccounts& accounts = CloudAccounts::Get();
    const bool isKnown = HasMet();
    Outcome outcome = isKnown ? co_await accounts.SignIn(accounts.DeviceCredential()) : Outcome::Refused;
    if (outcome == Outcome::Refused) outcome = co_await accounts.Link(accounts.DeviceCredential());
    isGone = (isKnown && outcome == Outcome::Refused) || outcome == Outcome::HasAccount;
    co_return outcome == Outcome::Done;
}

// --- Coming in -------------------------------------------------------------------------------------------------------

Task<bool> CloudSync::Fetch() {
    const std::string place = "/classes/Player/" + player.id;
    const Reply seen = co_await server->Ask("GET", place + "?keys=revision,taken");
    if (seen.code == CloudServer::notFound) server->SignOut();  // signing in tells whether the account is still there
    if (!seen.IsGood()) co_return false;

    State state = Load();
    const std::string taken = Reply{.body = seen.Object("taken")}.Text(InstallationId());
    if (state.sendings.contains(taken)) Confirm(state, taken);
    const std::int64_t revision = seen.Number("revision");
    if (revision != state.revision) state.sendings.clear();
    if (revision < state.revision || revision == 0) {
        if (state.revision != 0)  // the server is new, or has lost something
            for (const auto& [path, text] : player.Values()) unsent.Add(path, true);
        state.ahead = std::max(state.ahead, state.revision - revision);
        state.revision = revision;
    } else if (revision != state.revision) {
        const Reply theirs = co_await server->Ask("GET", place);
        if (!theirs.IsGood()) co_return false;
        TakeOver(theirs, state);
        state.revision = theirs.Number("revision");
    }
    Save(state);
    fetchAt = Now() + fetchEvery;
    co_return true;
}

Task<> CloudSync::CatchUp() {
    fetchAt = std::min(fetchAt, Now());
    co_await Until([this] { return fetchAt > Now() || IsAccountGone(); });
}

void CloudSync::TakeOver(const Reply& theirs, State& state) {
    TwoCopies copies{.there = FromServer(theirs.Object("data")), .haveMet = state.revision >= 0, .sums = state.sums};
    copies.takenBack = given.TakeBack(copies.there, FromServer(theirs.Object("payments")), copies.haveMet);
    if (!copies.haveMet) unsent.Confirm(unsent.Last());
    const json::value before = player.Data().Read().Take().value_or(nullptr);
    copies.here = player.Values();
    for (const UnsentNotes::Note& note : unsent.All()) copies.unsent[note.path] = note.isNew;

    const auto noted = copies.unsent;
    const json::object order = theirs.Object("order");
    std::multimap<double, ChangesHere::value_type> changes;  // in the order of the other phones
    for (auto& change : JoinCopies(*this, copies)) {
        const json::value* const place = order.if_contains(ToServer(change.first));
        changes.emplace(place ? NumberIn(*place) : 0, std::move(change));
    }
    state.sums = std::move(copies.sums);
    for (const auto& [path, isNew] : noted)
        if (!copies.unsent.contains(path)) unsent.Remove(path);
    for (const auto& [path, isNew] : copies.unsent)
        if (!noted.contains(path)) unsent.Add(path, isNew);
    unsent.WithoutNotes([&] {
        for (const auto& [place, change] : changes) player.At(change.first).Write(change.second);
    });
    if (const json::value now = player.Data().Read().Take().value_or(nullptr); now != before) CameIn.Raise(before, now);
}

// --- Going out -------------------------------------------------------------------------------------------------------

Task<bool> CloudSync::Send() {
    co_await EndOfFrame();  // what a frame changes belongs together
    const CloudTree::Values values = player.Values();
    const std::vector<UnsentNotes::Note> notes = unsent.Choose(values);
    if (notes.empty()) co_return true;
    State state = Load();
    const std::string sending = RandomId().substr(0, 16);
    json::object body = Describe(notes, values, state, sending);
    Save(state);
    co_await CloudTree::Get().Saved();  // the server never knows more than the phone would after a kill

    const Reply reply = co_await server->Ask("PUT", "/classes/Player/" + player.id, std::move(body));
    if (!reply.IsGood()) {
        unsent.sendAt = fetchAt = Now();
        if (reply.code == CloudServer::notFound) server->SignOut();
        if (reply.code != CloudServer::noAnswer && !reply.IsRefusal()) unsent.Blame(notes, state.revision);
        co_return false;
    }
    Confirm(state, sending);
    state.revision = reply.Number("revision");
    fetchAt = Now() + fetchEvery;
    Save(state);
    co_return true;
}

json::object CloudSync::Describe(const std::vector<UnsentNotes::Note>& notes, const CloudTree::Values& values,
                                 State& state, const std::string& name) const {
    Sending& sending = state.sendings[name];
    sending.upTo = state.upTo = std::ranges::max(notes, {}, &UnsentNotes::Note::number).number;
    // Of several phones that give a server back what it lost the one that knew most of it holds.
    json::object body{{"revision", {{"__op", "Increment"}, {"amount", 1 + state.ahead}}},
                      {"seen", state.revision},
                      {"taken." + InstallationId(), name}};
    const json::value deletion{{"__op", "Delete"}};
    constexpr std::int64_t mostInOne = 100'000;
    std::int64_t place = (state.revision + 1) * mostInOne;
    for (const auto& [path, number, isNew] : notes) {
        const auto value = values.find(path);
        const bool isRemoved = value == values.end();
        body["data." + ToServer(path)] = isRemoved ? deletion : json::value(value->second);
        if (isRemoved || isNew) body["order." + ToServer(path)] = isRemoved ? deletion : json::value(++place);
        if (const auto shown = publicNumbers.find(path); shown != publicNumbers.end())
            body[shown->second] = isRemoved ? deletion : json::value(std::atoll(value->second.c_str()));
        if (!isRemoved && sums.contains(path)) sending.sums[path] = ReadText(value->second);
    }
    for (const std::string& payment : given.PaymentsIn(state.upTo))
        body["payments." + NameOf(payment)] = InstallationId();
    return body;
}

// The sending has arrived. None before it can any more.
void CloudSync::Confirm(State& state, const std::string& sending) {
    const Sending its = std::exchange(state.sendings, {})[sending];
    unsent.Confirm(its.upTo);
    given.Confirm(its.upTo);
    state.ahead = 0;
    for (const auto& [path, sum] : its.sums) state.sums[path] = sum;
}

Task<> CloudSync::FetchLeaderboard() {
    boardAt = Now() + boardEvery;
    const Reply reply = co_await server->Ask("POST", "/functions/leaderboard", json::object());
    if (!reply.IsGood()) co_return;  // the player's data don't wait for it
    const Reply result{.body = reply.Object("result")};
    CloudTree::Get().Root().Child("leaderboard").Write(result.Object("players"));
    CloudTree::Get().Root().Child("leaderboardCount").Write(result.Number("count"));
}

// --- Payments --------------------------------------------------------------------------------------------------------

void CloudSync::Deliver(const std::string& transaction, json::value what, const std::function<void()>& give) {
    given.Deliver(transaction, std::move(what), give);
    unsent.sendAt = Now();  // the store forgets it when the same is bought again
}

Task<bool> CloudSync::TakePayment(std::string transaction) {
    constexpr double patience = 5;
    const std::string place = "/classes/Player/" + player.id, name = NameOf(transaction);
    if (!HasDelivery(transaction)) co_return false;  // this phone has delivered it, and the server will hear of it
    for (const double until = Now() + 2 * leaseLasts; Now() < until;) {
        const Reply taken = co_await server->Ask("PUT", place, {{"leases." + name, InstallationId()}}, patience);
        if (taken.IsGood() || taken.code == CloudServer::noAnswer) break;
        const Reply theirs = co_await server->Ask("GET", place + "?keys=payments", nullptr, patience);
        if (!theirs.IsGood()) break;
        if (theirs.Object("payments").contains(name)) co_return false;
        co_await RealSeconds(patience);
    }
    co_return true;
}

// --- Accounts --------------------------------------------------------------------------------------------------------

bool CloudSync::HasFoundAccount() const {
    return server && !server->UserId().empty() && !server->IsSignedIn(CloudAccounts::Get().UserId());
}

void CloudSync::Drop() {
    const CloudNode data = player.Data();
    CloudTree::Get().Root().Child("server").Child(std::exchange(player.id, "")).Remove();
    data.Remove();
}

void CloudSync::MoveTo(const std::string& next) {
    if (next == player.id) return;
    if (player.id.empty()) return void(player.id = next);
    std::optional<json::value> data = player.Data().Read().Take();
    const json::value payments = player.Own("deliveries").Read().Take().value_or(nullptr);
    unsent.GoOnAfter(Load().upTo);  // so that they go with what is new there
    Drop();
    player.id = next;
    if (!data || player.Data().Read().Take()) return;
    player.Data().Write(std::move(*data));
    player.Own("deliveries").Write(payments);
    CloudTree::Get().SaveNow();  // before the settings name this player
}

}  // namespace Quenvel
