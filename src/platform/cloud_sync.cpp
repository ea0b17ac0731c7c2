#include "platform/cloud_sync.h"

#include <cmath>

#include "engine/loop/frame_loop.h"
#include "engine/text/strings.h"
#include "platform/cloud_accounts.h"
#include "platform/random_id.h"

namespace Quenvel {

using Response = CloudServer::Response;

namespace {

// Seconds.
constexpr double fetchInterval = 30;
constexpr double maxFetchTime = 60;         // all data of a loyal player takes long on a slow network
constexpr double leaderboardInterval = 60;  // while the player looks at it
constexpr double maxWaitAtStart = 1;        // if the device has the data
constexpr double maxRetryDelay = 60;
constexpr double leaseTime = 30;  // of a payment; the same as in guard.sql

// The server treats dots in names as separators.
std::string ToServer(std::string_view path) { return ReplaceAll(std::string(path), ".", "%2E"); }
std::string PaymentName(const std::string& transaction) { return ToServer(CloudTree::Encode({transaction})); }
CloudTree::Values FromServer(const json::object& named) {
    CloudTree::Values values;
    for (const auto& [name, text] : named)
        values[ReplaceAll(std::string(name), "%2E", ".")] = text.is_string() ? std::string(text.get_string()) : "";
    return values;
}

double Now() { return FrameLoop::Get().RealTime(); }

// False after a failure, and if a proxy or a maintenance page has responded instead of the server.
bool HasRevision(const Response& response) { return response.body.contains("revision"); }

}  // namespace

CloudSync::CloudSync(CloudServer* cloudServer) : server(cloudServer), player{CloudAccounts::Get().UserId()} {
    FrameLoop::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        double& next = isPaused ? unsent.sendAt : fetchAt;
        next = std::min(next, Now());
    });
}

bool CloudSync::WasInUse() {
    try {
        return CloudTree::Get().Root().Child("server").Read().has_value();
    } catch (const std::exception&) {  // the tree can't be read now, so nothing is written to it either
        return false;
    }
}

// --- The sync task ---------------------------------------------------------------------------------------------------

Task<> CloudSync::Start(double until) {
    running.Cancel();
    player.id = CloudAccounts::Get().UserId();
    unsent.ContinueAfter(Load().upTo);
    if (unsent.LastNumber() > 0) unsent.sendAt = Now();
    grants.LoadUnsentDeliveries();
    if (!server) co_return;
    if (State state = Load(); CloudTree::Get().WasDamaged() && state.revision > 0) {
        state.revision = 0;  // fetches everything again
        Save(state);
    }

    const bool hasData = player.Data().Read().has_value();
    if (!hasData && server->IsSignedIn(player.id)) {
        Task<bool> fetching = Fetch();
        co_await Until([&] { return fetching.IsDone() || Now() >= until; });
        if (fetching.IsDone()) fetching.Take();
    }  // if that takes too long, the player starts without the data, which is merged later
    fetchAt = hasData ? 0 : Now() + fetchInterval;
    running = Run();
    if (hasData && server->IsSignedIn(player.id))
        co_await Until([this, end = Now() + maxWaitAtStart] { return fetchAt > 0 || retryAt > 0 || Now() >= end; });
}

double CloudSync::NextLeaderboardTime() const {
    const bool isShown = CloudTree::Get().Root().Child("leaderboard").IsFollowed();
    return isShown ? leaderboardAt : std::numeric_limits<double>::infinity();
}

Task<> CloudSync::Run() {
    for (int failures = 0;;) {
        co_await Until([this] {
            return !isGone && Now() >= retryAt && Now() >= std::min({fetchAt, unsent.sendAt, NextLeaderboardTime()});
        });
        bool isDone = false;
        try {
            isDone = co_await Exchange();
        } catch (const std::exception& error) {
            spdlog::error("Syncing the player's data failed: {}", error.what());
        }
        failures = isDone ? 0 : failures + 1;
        if (!isDone) retryAt = Now() + std::min(std::ldexp(1, failures), maxRetryDelay);
    }
}

Task<bool> CloudSync::Exchange() {
    if (!server->IsSignedIn(player.id) && !co_await SignIn()) co_return false;
    if ((Now() >= fetchAt || !HasSynced()) && !co_await Fetch()) co_return false;
    if (Now() >= unsent.sendAt && !co_await Send()) co_return false;
    if (Now() >= NextLeaderboardTime()) co_await FetchLeaderboard();
    co_return true;
}

// If the server doesn't know the account, it was deleted, or it is newer than the backup from which the server was
// restored. Only in the second case does the server let `Link` create it again.
Task<bool> CloudSync::SignIn() {
    using Outcome = CloudAccounts::Outcome;
    CloudAccounts& accounts = CloudAccounts::Get();
    const bool isKnown = HasSynced();
    Outcome outcome = isKnown ? co_await accounts.SignIn(accounts.DeviceCredential()) : Outcome::Refused;
    if (outcome == Outcome::Refused) outcome = co_await accounts.Link(accounts.DeviceCredential());
    isGone = (isKnown && outcome == Outcome::Refused) || outcome == Outcome::HasAccount;
    co_return outcome == Outcome::Done;
}

// --- Receiving -------------------------------------------------------------------------------------------------------

Task<bool> CloudSync::Fetch() {
    const std::string object = "/classes/Player/" + player.id;
    const auto fetchAll = [&] { return server->Ask("GET", object, nullptr, maxFetchTime); };
    const bool needsAll = !HasSynced();
    Response response = co_await (needsAll ? fetchAll() : server->Ask("GET", object + "?keys=revision,taken"));
    if (response.code == CloudServer::notFound) server->SignOut();  // signing in again tells whether the account exists
    if (!HasRevision(response)) co_return false;

    State state = Load();
    const std::string taken = Response{.body = response.Object("taken")}.Text(InstallationId());
    if (state.sendings.contains(taken)) Confirm(state, taken);
    const std::int64_t revision = response.Number("revision");
    if (revision != state.revision) state.sendings.clear();
    if (revision < state.revision || revision == 0) {
        if (state.revision != 0)  // the server is new or has lost data
            for (const auto& [path, text] : player.Values()) unsent.Add(path, true);
        state.ahead = std::max(state.ahead, state.revision - revision);
        state.revision = revision;
    } else if (revision != state.revision) {
        if (!needsAll) response = co_await fetchAll();
        if (!HasRevision(response)) co_return false;
        Merge(response, state);
        state.revision = response.Number("revision");
    }
    Save(state);
    fetchAt = Now() + fetchInterval;
    co_return true;
}

Task<> CloudSync::CatchUp() {
    fetchAt = std::min(fetchAt, Now());
    co_await Until([this] { return fetchAt > Now() || IsAccountGone(); });
}

void CloudSync::Merge(const Response& response, State& state) {
    PlayerCopies copies{
        .remote = FromServer(response.Object("data")), .hasSynced = state.revision >= 0, .bases = state.sums};
    copies.revoked = grants.Revoke(copies.remote, FromServer(response.Object("payments")), copies.hasSynced);
    if (!copies.hasSynced) unsent.Confirm(unsent.LastNumber());
    const json::value before = player.Data().Read().value_or(nullptr);
    copies.local = player.Values();
    for (const UnsentChanges::Change& change : unsent.All()) copies.unsent[change.path] = change.isNew;

    const auto oldUnsent = copies.unsent;
    const json::object order = response.Object("order");
    std::multimap<double, LocalChanges::value_type> changes;  // in the order in which the other devices made them
    for (auto& change : MergeCopies(rules, copies)) {
        const json::value* const position = order.if_contains(ToServer(change.first));
        changes.emplace(position ? NumberIn(*position) : 0, std::move(change));
    }
    state.sums = std::move(copies.bases);
    for (const auto& [path, isNew] : oldUnsent)
        if (!copies.unsent.contains(path)) unsent.Remove(path);
    for (const auto& [path, isNew] : copies.unsent)
        if (!oldUnsent.contains(path)) unsent.Add(path, isNew);
    unsent.WithoutTracking([&] {
        for (const auto& [position, change] : changes) player.At(change.first).Write(change.second);
    });
    if (const json::value now = player.Data().Read().value_or(nullptr); now != before) DataMerged.Raise(before, now);
}

// --- Sending ---------------------------------------------------------------------------------------------------------

Task<bool> CloudSync::Send() {
    co_await EndOfFrame();  // changes of the same frame belong together
    const CloudTree::Values values = player.Values();
    const std::vector<UnsentChanges::Change> batch = unsent.NextBatch(values);
    if (batch.empty()) co_return true;
    State state = Load();
    const std::string sending = RandomId().substr(0, 16);
    json::object body = BuildRequest(batch, values, state, sending);
    Save(state);
    co_await CloudTree::Get().Saved();  // the server must not be ahead of this device after a kill

    const Response response = co_await server->Ask("PUT", "/classes/Player/" + player.id, std::move(body));
    if (!HasRevision(response)) {
        unsent.sendAt = fetchAt = Now();
        if (response.code == CloudServer::notFound) server->SignOut();
        if (response.code > 0 && !response.IsRefusal()) unsent.HandleRefusal(batch, state.revision);
        co_return false;
    }
    Confirm(state, sending);
    state.revision = response.Number("revision");
    fetchAt = Now() + fetchInterval;
    Save(state);
    co_return true;
}

json::object CloudSync::BuildRequest(const std::vector<UnsentChanges::Change>& batch, const CloudTree::Values& values,
                                     State& state, const std::string& name) const {
    Sending& sending = state.sendings[name];
    sending.upTo = state.upTo = std::ranges::max(batch, {}, &UnsentChanges::Change::number).number;
    // After the server has lost revisions, several devices restore them. The one that knew the latest revision wins.
    json::object body{{"revision", {{"__op", "Increment"}, {"amount", 1 + state.ahead}}},
                      {"seen", state.revision},
                      {"taken." + InstallationId(), name}};
    const json::value deletion{{"__op", "Delete"}};
    constexpr std::int64_t maxPerRevision = 100'000;
    std::int64_t position = (state.revision + 1) * maxPerRevision;
    for (const auto& [path, number, isNew] : batch) {
        const auto value = values.find(path);
        const bool isRemoved = value == values.end();
        body["data." + ToServer(path)] = isRemoved ? deletion : json::value(value->second);
        if (isRemoved || isNew) body["order." + ToServer(path)] = isRemoved ? deletion : json::value(++position);
        if (const auto publicNumber = publicNumbers.find(path); publicNumber != publicNumbers.end())
            body[publicNumber->second] = isRemoved ? deletion : json::value(std::atoll(value->second.c_str()));
        if (!isRemoved && rules.NeedsBase(path)) sending.sums[path] = ParseOrNull(value->second);
    }
    for (const std::string& payment : grants.PaymentsUpTo(state.upTo))
        body["payments." + PaymentName(payment)] = InstallationId();
    return body;
}

// The server has this request, and refuses earlier ones that are still on their way.
void CloudSync::Confirm(State& state, const std::string& sending) {
    const Sending confirmed = std::exchange(state.sendings, {})[sending];
    unsent.Confirm(confirmed.upTo);
    grants.Confirm(confirmed.upTo);
    state.ahead = 0;
    for (const auto& [path, sum] : confirmed.sums) state.sums[path] = sum;
}

Task<> CloudSync::FetchLeaderboard() {
    leaderboardAt = Now() + leaderboardInterval;
    const Response response = co_await server->Ask("POST", "/functions/leaderboard", json::object());
    if (!response.IsSuccess()) co_return;  // not a failure of the sync
    const Response result{.body = response.Object("result")};
    CloudTree::Get().Root().Child("leaderboard").Write(result.Object("players"));
    CloudTree::Get().Root().Child("leaderboardCount").Write(result.Number("count"));
}

// --- Payments --------------------------------------------------------------------------------------------------------

void CloudSync::Deliver(const std::string& transaction, json::value what, const std::function<void()>& give) {
    grants.Deliver(transaction, std::move(what), give);
    unsent.sendAt = Now();  // the store forgets the payment when the same product is bought again
}

Task<bool> CloudSync::ClaimPayment(std::string transaction) {
    constexpr double timeout = 5;
    const std::string object = "/classes/Player/" + player.id, name = PaymentName(transaction);
    if (grants.IsDelivered(transaction)) co_return false;
    for (const double until = Now() + 2 * leaseTime; Now() < until;) {
        const Response claimed = co_await server->Ask("PUT", object, {{"leases." + name, InstallationId()}}, timeout);
        if (claimed.IsSuccess() || claimed.code == CloudServer::noResponse) break;
        const Response known = co_await server->Ask("GET", object + "?keys=payments", nullptr, timeout);
        if (!known.IsSuccess()) break;
        if (known.Object("payments").contains(name)) co_return false;
        co_await RealSeconds(timeout);
    }
    co_return true;
}

// --- Accounts --------------------------------------------------------------------------------------------------------

bool CloudSync::HasFoundAccount() const {
    return server && !server->UserId().empty() && !server->IsSignedIn(CloudAccounts::Get().UserId());
}

void CloudSync::DeleteLocalData() {
    const CloudNode data = player.Data();
    CloudTree::Get().Root().Child("server").Child(std::exchange(player.id, "")).Remove();
    data.Remove();
}

void CloudSync::MoveTo(const std::string& userId) {
    if (userId == player.id) return;
    if (player.id.empty()) return void(player.id = userId);
    std::optional<json::value> data = player.Data().Read();
    const json::value payments = player.Local("deliveries").Read().value_or(nullptr);
    unsent.ContinueAfter(Load().upTo);  // so that the payments are sent with the data
    DeleteLocalData();
    player.id = userId;
    if (!data || player.Data().Read()) return;
    player.Data().Write(std::move(*data));
    player.Local("deliveries").Write(payments);
    CloudTree::Get().SaveNow();  // before the settings name the new player
}

}  // namespace Quenvel
