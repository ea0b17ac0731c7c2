#include "platform/cloud_sync.h"

#include <spdlog/spdlog.h>

#include <algorithm>
#include <boost/json.hpp>
#include <cmath>

#include "engine/loop/frame_loop.h"
#include "engine/text/strings.h"
#include "platform/cloud_accounts.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace json = boost::json;
using Reply = CloudServer::Reply;

namespace {

constexpr double gatherFor = 3;             // seconds from the first note to its sending
constexpr double fetchEvery = 30;           // what other phones changed
constexpr double boardEvery = 60;           // while somebody looks at the leaderboard
constexpr double waitAtStart = 1;           // for a phone that has the data
constexpr double longestPause = 60;         // after failures
constexpr double leaseLasts = 30;           // of a payment, as guard.sql has it
constexpr std::size_t longest = 200'000;    // a value beyond it stays on the phone
constexpr std::size_t mostBytes = 500'000;  // in one request
constexpr std::size_t removal = 5'000;      // costs the server as much; it takes no more than 150 at once

// The server's names for values hold no dots, which would part them.
std::string ToServer(std::string_view path) { return ReplaceAll(std::string(path), ".", "%2E"); }
std::string NameOf(std::string_view transaction) { return ToServer(CloudTree::Encode({std::string(transaction)})); }
std::string FromServer(std::string_view name) { return ReplaceAll(std::string(name), "%2E", "."); }

// What belongs together when a phone brings data to an account that has some: a book, or a value of a section.
std::string_view GroupOf(std::string_view path) {
    std::size_t end = 0;
    for (int depth = 0; depth < 4 && end != std::string_view::npos; ++depth) end = path.find('/', end) + 1;
    return path.substr(0, end == 0 ? path.size() : end);
}

// Of a note. Nothing that a damaged file holds may stop a start.
std::int64_t NumberOf(const json::value& note) {
    json::error_code isNone;
    const auto number = note.to_number<std::int64_t>(isNone);
    return isNone ? 0 : number;
}

json::value ReadText(std::string_view text) {
    json::error_code isNone;
    json::value content = json::parse(text, isNone);
    return isNone ? json::value() : content;
}

constexpr std::int64_t lastNumber = std::numeric_limits<std::int64_t>::max();

// What a delivery has changed is noted from its first number on. Without one it is owed.
bool IsIn(const json::value& delivery, std::int64_t upTo) {
    const json::value* const first = delivery.is_object() ? delivery.get_object().if_contains("first") : nullptr;
    return first && NumberOf(*first) <= upTo;
}

double Now() { return FrameLoop::Get().RealTime(); }

struct While {
    explicit While(bool& it) : flag(it) { flag = true; }
    ~While() { flag = false; }
    bool& flag;
};

}  // namespace

CloudSync::CloudSync(CloudServer* itsServer) : server(itsServer), userId(CloudAccounts::Get().UserId()) {
    CloudTree::Get().Changed.Connect(this, &CloudSync::Note);
    FrameLoop::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        double& next = isPaused ? sendAt : fetchAt;
        next = std::min(next, Now());
        refused.clear();
    });
}

bool CloudSync::WasInUse() {
    try {
        return CloudTree::Get().Root().Child("server").Read().Take().has_value();
    } catch (const std::exception&) {  // unreadable now: nothing is written either
        return false;
    }
}

CloudNode CloudSync::Player() const { return CloudTree::Get().Root().Child("users").Child(userId); }
CloudNode CloudSync::Own(const char* name) const {
    return CloudTree::Get().Root().Child("server").Child(userId).Child(name);
}

CloudSync::State CloudSync::Load() const {
    const std::optional<json::value> stored = Own("state").Read().Take();
    if (!stored || !stored->is_object()) return {};
    const Reply kept{.body = stored->get_object()};
    return {kept.Number("revision"), kept.Number("ahead"), kept.Number("upTo"), kept.Object("sums"),
            kept.Object("sendings")};
}
void CloudSync::Save(const State& state) const {
    Own("state").Write({{"revision", state.revision},
                        {"ahead", state.ahead},
                        {"upTo", state.upTo},
                        {"sums", state.sums},
                        {"sendings", state.sendings}});
}

// --- What the server doesn't know ------------------------------------------------------------------------------------

void CloudSync::Note(const CloudTree::Change& change) {
    if (isComingIn || userId.empty() || change.path.size() < 2 || change.path[0] != "users" || change.path[1] != userId)
        return;
    const CloudTree::Values before = CloudTree::ValuesIn(change.before, change.path);
    const CloudTree::Values after = CloudTree::ValuesIn(change.after, change.path);
    const std::size_t start = CloudTree::Encode({"users", userId}).size();
    for (const auto& [path, text] : before)
        if (const auto now = after.find(path); now == after.end() || now->second != text)
            NoteValue(std::string_view(path).substr(start), false);
    for (const auto& [path, text] : after)
        if (!before.contains(path)) NoteValue(std::string_view(path).substr(start), true);
}

// A note is the number of the change; below zero, when the value is new.
void CloudSync::NoteValue(std::string_view path, bool isNew) {
    const CloudNode note = Own("unsent").Child(path);
    const std::optional<json::value> old = note.Read().Take();
    const bool wasNew = old && NumberOf(*old) < 0;
    ++lastNote;
    note.Write(isNew || wasNew ? -lastNote : lastNote);
    if (const auto known = refused.find(path); known != refused.end()) refused.erase(known);
    sendAt = std::min(sendAt, Now() + gatherFor);
}

void CloudSync::NoteAll() {
    const std::string player = CloudTree::Encode({"users", userId});
    const json::value data = Player().Read().Take().value_or(nullptr);
    for (const auto& [path, text] : CloudTree::ValuesIn(data, {"users", userId}))
        NoteValue(std::string_view(path).substr(player.size()), true);
}

json::object CloudSync::Kept(const char* name) const {
    const std::optional<json::value> found = Own(name).Read().Take();
    return found && found->is_object() ? found->get_object() : json::object();
}

void CloudSync::Forget(std::int64_t upTo) {
    json::object left;
    for (const auto& [path, number] : Notes())
        if (std::abs(NumberOf(number)) > upTo) left[path] = number;
    Own("unsent").Write(left.empty() ? json::value() : json::value(std::move(left)));
}

// The sending has arrived. None before it can any more.
void CloudSync::Confirm(State& state, const std::string& sending) {
    const Reply its{.body = Reply{.body = std::exchange(state.sendings, {})}.Object(sending)};
    const std::int64_t upTo = its.Number("upTo");
    Forget(upTo);
    state.ahead = 0;
    for (const char* const given : {"deliveries", "gifts"})
        for (const auto& [name, delivery] : Kept(given))
            if (IsIn(delivery, upTo)) Own(given).Child(name).Remove();
    for (const auto& [path, sum] : its.Object("sums")) state.sums[path] = sum;
}

// --- The task --------------------------------------------------------------------------------------------------------

Task<> CloudSync::Start(double until) {
    running.Cancel();
    userId = CloudAccounts::Get().UserId();
    lastNote = Load().upTo;
    for (const auto& [path, number] : Notes()) lastNote = std::max(lastNote, std::abs(NumberOf(number)));
    if (lastNote > 0) sendAt = Now();
    isOwing = !Owed().empty();
    if (!server) co_return;
    if (State state = Load(); CloudTree::Get().WasDamaged() && state.revision > 0) {
        state.revision = 0;  // all that the server has comes in again
        Save(state);
    }

    const bool isHere = Player().Read().Take().has_value();
    if (!isHere && server->IsSignedIn(userId)) {
        Task<bool> fetching = Fetch();
        const std::function<bool()> isOver = [&] { return fetching.IsDone() || Now() >= until; };
        co_await Until(isOver);
        if (fetching.IsDone()) fetching.Take();
    }  // whoever can't wait begins alone, and is joined with the account later
    fetchAt = isHere ? 0 : Now() + fetchEvery;
    running = Run();
    if (isHere && server->IsSignedIn(userId)) {
        const std::function<bool()> isOver = [this, end = Now() + waitAtStart] {
            return fetchAt > 0 || nextTry > 0 || Now() >= end;
        };
        co_await Until(isOver);
    }
}

bool CloudSync::IsTime() const {
    if (isGone || Now() < nextTry) return false;
    const bool isBoardWanted = Now() >= boardAt && CloudTree::Get().Root().Child("leaderboard").IsFollowed();
    return Now() >= sendAt || Now() >= fetchAt || isBoardWanted;
}

Task<> CloudSync::Run() {
    for (int failures = 0;;) {
        const std::function<bool()> isTime = [this] { return IsTime(); };
        co_await Until(isTime);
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
    if (!server->IsSignedIn(userId)) {
        if (!co_await SignIn()) co_return false;
    }
    if (Now() >= fetchAt || !HasMet()) {
        if (!co_await Fetch()) co_return false;
    }
    if (Now() >= sendAt) {
        if (!co_await Send()) co_return false;
    }
    if (Now() >= boardAt && CloudTree::Get().Root().Child("leaderboard").IsFollowed()) {
        co_await FetchLeaderboard();
    }
    co_return true;
}

// An account that the server knew and doesn't know any more was deleted, and doesn't come back; or it is younger than a
// backup that was restored, and is made anew.
Task<bool> CloudSync::SignIn() {
    using Outcome = CloudAccounts::Outcome;
    CloudAccounts& accounts = CloudAccounts::Get();
    const bool isKnown = Load().revision >= 0;
    Task<Outcome> asking =
        isKnown ? accounts.SignIn(accounts.DeviceCredential()) : accounts.Link(accounts.DeviceCredential());
    Outcome outcome = co_await asking;
    if (isKnown && outcome == Outcome::Refused) {
        outcome = co_await accounts.Link(accounts.DeviceCredential());
    }
    isGone = (isKnown && outcome == Outcome::Refused) || outcome == Outcome::HasAccount;
    co_return outcome == Outcome::Done;
}

// --- Coming in -------------------------------------------------------------------------------------------------------

Task<bool> CloudSync::Fetch() {
    const std::string place = "/classes/Player/" + userId;
    const Reply seen = co_await server->Ask("GET", place + "?keys=revision,taken");
    if (seen.code == CloudServer::notFound) server->SignOut();  // signing in tells whether the account is still there
    if (!seen.IsGood()) co_return false;

    State state = Load();
    const std::string taken = Reply{.body = seen.Object("taken")}.Text(InstallationId());
    if (state.sendings.contains(taken)) Confirm(state, taken);
    const std::int64_t revision = seen.Number("revision");
    if (revision != state.revision) state.sendings.clear();
    if (revision < state.revision || revision == 0) {
        if (state.revision != 0) NoteAll();  // the server is new, or has lost something
        state.ahead = std::max(state.ahead, state.revision - revision);
        state.revision = revision;
    } else if (revision != state.revision) {
        const Reply player = co_await server->Ask("GET", place);
        if (!player.IsGood()) co_return false;
        TakeOver(player, state);
        state.revision = player.Number("revision");
    }
    Save(state);
    fetchAt = Now() + fetchEvery;
    co_return true;
}

Task<> CloudSync::CatchUp() {
    fetchAt = std::min(fetchAt, Now());
    const std::function<bool()> isDone = [this] { return fetchAt > Now() || IsAccountGone(); };
    co_await Until(isDone);
}

// Where the two have never met, what the account has holds, and the phone adds what is missing there.
void CloudSync::TakeOver(const Reply& player, State& state) {
    const bool isFirst = state.revision < 0;
    CloudTree& tree = CloudTree::Get();
    const std::string start = CloudTree::Encode({"users", userId});
    if (isFirst) {  // the account has nothing of what was given here
        const While comingIn(isComingIn);
        Player().Child("gifts").Remove();
        Own("gifts").Remove();
    }
    const json::value before = Player().Read().Take().value_or(nullptr);
    const CloudTree::Values own = CloudTree::ValuesIn(before, {"users", userId});
    const json::object order = player.Object("order");
    if (isFirst) Forget(lastNote);
    ChooseStories(player.Object("data"), own);
    json::object unsent = Notes();
    const Sums takenBack = TakeBack(player, isFirst);

    std::vector<std::pair<double, std::string>> incoming;
    std::set<std::string, std::less<>> known, groups;
    const json::object data = player.Object("data");
    for (const auto& [name, text] : data) {
        const std::string path = FromServer(name);
        const json::value* const place = order.if_contains(name);
        incoming.emplace_back(place && place->is_number() ? place->to_number<double>() : 0, path);
        known.insert(path);
        groups.emplace(GroupOf(path));
    }
    std::ranges::sort(incoming);

    // What was counted here for a period that has ended there is over.
    for (const auto& [path, counting] : sums) {
        const json::value* const there = data.if_contains(ToServer(counting.period));
        const auto here = own.find(start + counting.period);
        if (!there || unsent.contains(counting.period) || (here != own.end() && *there == json::value(here->second)))
            continue;
        unsent.erase(path);
        Own("unsent").Child(path).Remove();
    }

    bool hasChanged = false;
    {
        const While comingIn(isComingIn);
        for (const auto& [full, text] : own) {
            const std::string_view path = std::string_view(full).substr(start.size());
            if (known.contains(path) || unsent.contains(path)) continue;
            if (isFirst && !groups.contains(GroupOf(path))) {
                NoteValue(path, true);
                if (const auto sum = takenBack.find(path); sum != takenBack.end()) {
                    const double left = std::max(NumberIn(ReadText(text)) - sum->second, 0.);
                    tree.At(CloudTree::Decode(full)).Write(ToNumber(left));
                    hasChanged = true;
                }
            } else {
                tree.At(CloudTree::Decode(full)).Remove();
                hasChanged = true;
            }
        }
        for (const auto& [place, path] : incoming) {
            const json::value& text = data.at(ToServer(path));
            const auto old = own.find(start + path);
            if (const auto sum = sums.find(path); sum != sums.end() && text.is_string()) {
                json::value there = ReadText(text.get_string());
                const json::value* const note = unsent.if_contains(path);
                const bool isNew = unsent.contains(sum->second.period);  // begun here
                const json::value* const last = isNew ? nullptr : state.sums.if_contains(path);
                // The server had it, or had none.
                const bool isComparable = last || isNew || (note && NumberOf(*note) < 0);
                if (note && isComparable && old != own.end()) {  // what was added here since counts there, too
                    json::value here = ReadText(old->second);
                    if (const auto twice = takenBack.find(path); twice != takenBack.end())
                        here = ToNumber(NumberIn(here) - twice->second);
                    if (std::optional<json::value> both =
                            AddUp(last ? *last : nullptr, here, there, sum->second.members)) {
                        tree.At(CloudTree::Decode(old->first)).Write(std::move(*both));
                        hasChanged = true;
                    }
                }
                state.sums[path] = std::move(there);
            }
            const auto join = std::ranges::find_if(joins, [&](const auto& one) { return path.ends_with(one.first); });
            if (join != joins.end() && unsent.contains(path) && text.is_string() && old != own.end()) {
                tree.At(CloudTree::Decode(old->first))
                    .Write(join->second(ReadText(old->second), ReadText(text.get_string())));
                hasChanged = true;
            }
            if (unsent.contains(path) || !text.is_string() || (old != own.end() && old->second == text.get_string()))
                continue;
            json::value content = ReadText(text.get_string());
            const CloudTree::Path at = CloudTree::Decode(start + path);
            if (content.is_null() || at.empty()) {
                spdlog::error("A value of the server cannot be read");
                continue;
            }
            tree.At(at).Write(std::move(content));
            hasChanged = true;
        }
    }
    if (hasChanged) CameIn.Raise(before, Player().Read().Take().value_or(nullptr));
}

// What is noted of a story is all of it or nothing.
void CloudSync::ChooseStories(const json::object& data, const CloudTree::Values& own) {
    const json::object unsent = Notes();
    const std::string start = CloudTree::Encode({"users", userId});
    const auto here = [&](const std::string& path) {
        const auto found = own.find(start + path);
        return found == own.end() ? json::value() : json::value(found->second);
    };
    const auto there = [&](const std::string& path) {
        const json::value* const found = data.if_contains(ToServer(path));
        return found ? *found : json::value();
    };
    std::map<std::string, Paths> records;
    const auto add = [&](const std::string& path) {
        if (stories.values.empty() || !path.starts_with(stories.start)) return;
        const std::size_t value = path.find('/', stories.start.size()) + 1;
        if (stories.values.contains(path.substr(value, path.find('/', value) - value)))
            records[path.substr(0, value)].insert(path);
    };
    for (const auto& [path, text] : own) add(path.substr(start.size()));
    for (const auto& [name, text] : data) add(FromServer(name));

    for (const auto& [record, paths] : records) {
        const auto isNoted = [&](const std::string& path) { return unsent.contains(path); };
        const auto isTheirs = [&](const std::string& path) { return !isNoted(path) && here(path) != there(path); };
        if (std::ranges::none_of(paths, isNoted) || std::ranges::none_of(paths, isTheirs)) continue;
        const auto howFar = [&](const auto& side) {
            std::vector<double> numbers;
            for (const std::string& name : stories.howFar) {
                const json::value text = side(record + name + "/");
                numbers.push_back(text.is_string() ? NumberIn(ReadText(text.get_string())) : 0);
            }
            return numbers;
        };
        const bool isOurs = howFar(here) >= howFar(there);
        for (const std::string& path : paths) {
            if (!isOurs)
                Own("unsent").Child(path).Remove();
            else if (isTheirs(path))
                NoteValue(path, there(path).is_null());
        }
    }
}

// --- Going out -------------------------------------------------------------------------------------------------------

Task<bool> CloudSync::Send() {
    co_await EndOfFrame();  // what a frame changes belongs together
    sendAt = std::numeric_limits<double>::infinity();
    const json::object notes = Notes();
    const json::value data = Player().Read().Take().value_or(nullptr);
    const CloudTree::Values values = CloudTree::ValuesIn(data, {"users", userId});
    State state = Load();
    const Paths chosen = Choose(notes, values, state);
    if (chosen.empty()) co_return true;

    const std::string sending = RandomId().substr(0, 16);
    json::object sent;
    // Of several phones that give a server back what it lost the one that knew most of it holds.
    json::object body{{"revision", {{"__op", "Increment"}, {"amount", 1 + state.ahead}}},
                      {"seen", state.revision},
                      {"taken." + InstallationId(), sending}};
    const json::value deletion{{"__op", "Delete"}};
    const std::string start = CloudTree::Encode({"users", userId});
    constexpr std::int64_t mostInOne = 100'000;
    std::int64_t place = (state.revision + 1) * mostInOne;
    for (const auto& [path, number] : notes) {
        if (!chosen.contains(path)) continue;
        const std::string name = ToServer(path);
        const auto value = values.find(start + std::string(path));
        if (value == values.end()) {
            body["data." + name] = deletion;
            body["order." + name] = deletion;
        } else {
            body["data." + name] = value->second;
            if (NumberOf(number) < 0) body["order." + name] = ++place;
            if (sums.contains(path)) sent[path] = ReadText(value->second);
        }
        if (const auto shown = publicNumbers.find(path); shown != publicNumbers.end())
            body[shown->second] = value == values.end() ? deletion : json::value(std::atoll(value->second.c_str()));
    }
    for (const auto& [transaction, delivery] : Deliveries())
        if (IsIn(delivery, state.upTo)) body["payments." + NameOf(transaction)] = InstallationId();
    state.sendings[sending] = {{"upTo", state.upTo}, {"sums", std::move(sent)}};
    Save(state);
    co_await CloudTree::Get().Saved();  // the server never knows more than the phone would after a kill

    const Reply reply = co_await server->Ask("PUT", "/classes/Player/" + userId, std::move(body));
    if (!reply.IsGood()) {
        sendAt = fetchAt = Now();
        if (reply.code == CloudServer::notFound) server->SignOut();
        if (reply.code != CloudServer::noAnswer && !reply.IsRefusal()) FindWhatIsRefused(chosen, state.revision);
        co_return false;
    }
    Confirm(state, sending);
    state.revision = reply.Number("revision");
    mostAtOnce = all;
    fetchAt = Now() + fetchEvery;
    Save(state);
    co_return true;
}

// The oldest first, as much as a request holds. The rest follows at once.
CloudSync::Paths CloudSync::Choose(const json::object& notes, const CloudTree::Values& values, State& state) {
    const std::string start = CloudTree::Encode({"users", userId});
    std::multimap<std::int64_t, std::string> byAge;
    for (const auto& [path, number] : notes) byAge.emplace(std::abs(NumberOf(number)), path);
    Paths chosen;
    std::size_t bytes = 0;
    for (const auto& [number, path] : byAge) {
        const auto value = values.find(start + path);
        const std::size_t size = value == values.end() ? removal : value->second.size();
        if (size > longest && refused.insert(path).second)
            spdlog::error("A value of {} bytes stays on the phone", size);
        if (refused.contains(path)) {  // its note outlasts this sending
            ++lastNote;
            Own("unsent").Child(path).Write(NumberOf(notes.at(path)) < 0 ? -lastNote : lastNote);
            continue;
        }
        bytes += size;
        if (chosen.size() == mostAtOnce || (bytes > mostBytes && !chosen.empty())) {
            sendAt = Now();
            break;
        }
        chosen.insert(path);
        state.upTo = number;
    }
    return chosen;
}

// Refused twice, and no other phone has written in between: it always will be. Halves lead to the value that is to
// blame, so that it holds up no others.
void CloudSync::FindWhatIsRefused(const Paths& sent, std::int64_t revision) {
    if (std::exchange(refusedAt, revision) != revision) return;
    mostAtOnce = sent.size() > 1 ? sent.size() / 2 : all;
    if (sent.size() > 1) return;
    spdlog::error("The server refuses a value, which stays on the phone");
    refused.insert(*sent.begin());
}

// --- Others ----------------------------------------------------------------------------------------------------------

Task<> CloudSync::FetchLeaderboard() {
    boardAt = Now() + boardEvery;
    const Reply reply = co_await server->Ask("POST", "/functions/leaderboard", json::object());
    if (!reply.IsGood()) co_return;  // the player's data don't wait for it
    const Reply result{.body = reply.Object("result")};
    CloudTree::Get().Root().Child("leaderboard").Write(result.Object("players"));
    CloudTree::Get().Root().Child("leaderboardCount").Write(result.Number("count"));
}

// --- Payments --------------------------------------------------------------------------------------------------------

CloudSync::Sums CloudSync::ReadSums() const {
    const std::string start = CloudTree::Encode({"users", userId});
    Sums read;
    for (const auto& [path, members] : sums)
        read[path] = NumberIn(CloudTree::Get().At(CloudTree::Decode(start + path)).Read().Take().value_or(nullptr));
    return read;
}

json::object CloudSync::Added(const std::function<void()>& give) {
    Sums before = ReadSums();
    give();
    json::object added;
    for (const auto& [path, sum] : ReadSums())
        if (sum != before[path]) added[path] = sum - before[path];
    return added;
}

void CloudSync::Deliver(const std::string& transaction, json::value what, const std::function<void()>& give) {
    const std::int64_t first = lastNote + 1;
    json::object added = Added(give);
    Own("deliveries")
        .Child(transaction)
        .Write({{"first", first}, {"added", std::move(added)}, {"what", std::move(what)}});
    isOwing = !Owed().empty();
    sendAt = Now();  // the store forgets it when the same is bought again
}

// Its name goes to the other phones among the player's data, for as long as one of them may be without a network.
void CloudSync::GiveOnce(const std::string& name, const std::function<void()>& give) {
    constexpr int longestTrip = 14;  // days
    const int today = FrameLoop::Get().Now().DaysSince(DateTime());
    const CloudNode gifts = Player().Child("gifts");
    const json::value known = gifts.Read().Take().value_or(nullptr);
    if (known.is_object())
        for (const auto& [old, day] : known.get_object())
            if (std::abs(NumberIn(day) - today) > longestTrip) gifts.Child(old).Remove();
    if (gifts.Child(name).Read().Take()) return give();  // it comes again: a tester wants it so
    gifts.Child(name).Write(today);                      // first, so that it is sent no later than what it brings
    const std::int64_t first = lastNote;
    Own("gifts").Child(name).Write({{"first", first}, {"added", Added(give)}});
}

// What the account has without this phone's delivery, or shall have by a new one.
CloudSync::Sums CloudSync::TakeBack(const Reply& player, bool isFirst) {
    Sums takenBack;
    const auto takeBack = [&takenBack](const json::value& delivery) {
        for (const auto& [path, sum] : Reply{.body = delivery.get_object()}.Object("added"))
            takenBack[path] += NumberIn(sum);
    };
    const json::object data = player.Object("data"), payments = player.Object("payments");
    for (const auto& [name, gift] : Kept("gifts")) {
        if (!gift.is_object() || !data.contains(ToServer(CloudTree::Encode({"gifts", std::string(name)})))) continue;
        takeBack(gift);
        Own("gifts").Child(name).Remove();
    }
    for (const auto& [transaction, delivery] : Deliveries()) {
        const json::value* const phone = payments.if_contains(NameOf(transaction));
        if (!delivery.is_object() || (!phone && !isFirst)) continue;
        const CloudNode place = Own("deliveries").Child(transaction);
        if (isFirst || *phone != json::value(InstallationId())) takeBack(delivery);
        if (phone)
            place.Remove();
        else
            place.Write({{"what", delivery.at("what")}});
    }
    isOwing = !Owed().empty();
    return takenBack;
}

std::map<std::string, json::value> CloudSync::Owed() const {
    std::map<std::string, json::value> owed;
    for (const auto& [transaction, delivery] : Deliveries())
        if (delivery.is_object() && !delivery.get_object().contains("first"))
            owed[std::string(transaction)] = delivery.get_object().at("what");
    return owed;
}

bool CloudSync::HasDelivery(const std::string& transaction) const {
    return !Own("deliveries").Child(transaction).Read().Take();
}

Task<bool> CloudSync::TakePayment(std::string transaction) {
    constexpr double patience = 5;
    const std::string place = "/classes/Player/" + userId, name = NameOf(transaction);
    if (!HasDelivery(transaction)) co_return false;  // this phone has delivered it, and the server will hear of it
    for (const double until = Now() + 2 * leaseLasts; Now() < until;) {
        const Reply taken = co_await server->Ask("PUT", place, {{"leases." + name, InstallationId()}}, patience);
        if (taken.IsGood() || taken.code == CloudServer::noAnswer) break;
        const Reply player = co_await server->Ask("GET", place + "?keys=payments", nullptr, patience);
        if (!player.IsGood()) break;
        if (player.Object("payments").contains(name)) co_return false;
        co_await RealSeconds(patience);
    }
    co_return true;
}

// --- Accounts --------------------------------------------------------------------------------------------------------

bool CloudSync::HasFoundAccount() const {
    return server && !server->UserId().empty() && !server->IsSignedIn(CloudAccounts::Get().UserId());
}

void CloudSync::Drop() {
    const CloudNode data = Player();
    CloudTree::Get().Root().Child("server").Child(std::exchange(userId, "")).Remove();
    data.Remove();
}

void CloudSync::MoveTo(const std::string& next) {
    if (next == userId) return;
    if (userId.empty()) return void(userId = next);
    std::optional<json::value> data = Player().Read().Take();
    json::object deliveries = Deliveries();
    Drop();
    userId = next;
    if (!data || Player().Read().Take()) return;
    Player().Write(std::move(*data));
    for (auto& [transaction, delivery] : deliveries)
        if (IsIn(delivery, lastNumber)) delivery.get_object()["first"] = 0;  // among what is new there
    if (!deliveries.empty()) Own("deliveries").Write(std::move(deliveries));
    CloudTree::Get().SaveNow();  // before the settings name this player
}

}  // namespace Quenvel
