#include <gtest/gtest.h>

#include "platform/cloud_sync.h"
#include "platform/memberships.h"
#include "tests/cloud/faulty_connection.h"
#include "tests/helpers/random_player.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

// Plays at random on two devices, one after the other. Requests and responses get lost, and one clock may be wrong.
// Nothing that was paid or reached may be lost in a merge. Once both devices are online, the player must own what the
// events of both say, and each reward that counts once must count once.
class PlayerWithTwoDevices : public RandomPlayer {
  public:
    PlayerWithTwoDevices(unsigned seed, FaultyConnection& toServer) : RandomPlayer(seed), connection(toServer) {
        savingTime = 10;  // the server has the account before the other device looks for it
    }

  private:
    using Fault = FaultyConnection::Fault;

    void OnGameCreated() override {
        CloudTree::Get().Changed.Connect(this, &PlayerWithTwoDevices::OnTreeChanged);
        CloudSync::Get().DataMerged.Connect(this, [this](const json::value& before, const json::value& now) {
            CheckMerge(before, now);
            MoveBalance(BalanceIn(now) - BalanceIn(before));
        });
    }
    void WhileClosed() override {
        if (const auto rollBack = std::exchange(killed, nullptr)) rollBack();
        if (RandomBelow(2)) SwitchDevice();
    }
    double HoursUntilNextPlay() override {
        static const std::vector<double> hours = {0, 0, 0, 0.1, 1, 3, 20, 24, 26};
        return Pick(hours);
    }
    void SwitchNetwork() override {
        static const std::vector<Fault> faults = {
            Fault::None,         Fault::None,        Fault::NoConnection,     Fault::RequestCut,
            Fault::ResponseLost, Fault::LateRequest, Fault::LastMomentRequest};
        connection.fault = Pick(faults);
        Log(fmt::format("  fault {}", static_cast<int>(connection.fault.load())));
    }
    void Kill() override {
        killed = [this, before = outside, given = granted] {
            outside = before;
            granted = given;
        };
        RandomPlayer::Kill();
    }
    void AfterStep() override {
        const int chance = RandomBelow(60);
        if (chance < 5) SwitchNetwork();
        if (chance == 5) Restart();
        if (chance == 6) Kill();
        if (chance == 7) game.RunFor(20);
    }
    void CheckPayments(bool isAllDelivered) override {  // until they have synced, both devices may deliver a payment
        if (isAllDelivered) RandomPlayer::CheckPayments(true);
    }
    void CheckAtEnd() override;

    void SwitchDevice();
    void OnTreeChanged(const CloudTree::Change& change);
    void CheckMerge(const json::value& before, const json::value& now);
    static Balance BalanceIn(const json::value& player);
    void MoveBalance(Balance change) {
        expected += change;
        outside += change;
    }

    FaultyConnection& connection;
    const double clockError = 3600 * (RandomBelow(60) - 30);  // of the second device, unless `isClockRight`
    bool isSecondDevice = false;
    Balance otherDevice;
    Balance outside;  // the part of `expected` that comes from merges and from switching devices, not from events
    std::map<std::string, std::vector<Balance>> granted;  // payments and rewards that count only once
    std::map<std::string, DateTime> grantedAt;            // the last time
    std::function<void()> killed;                         // takes back what happened after the kill
};

// The devices share the account, the store and the memberships.
void PlayerWithTwoDevices::SwitchDevice() {
    const fs::path other = game.folder / "other", next = game.folder / "next";
    for (const fs::path& folder : {other, next})
        for (const char* const part : {"cloud", "config"}) fs::create_directories(folder / part);
    const auto move = [](const fs::path& from, const fs::path& to) {
        for (const char* const part :
             {"device", "config/session.json", "cloud/tree.db", "cloud/tree.db-wal", "cloud/tree.db-shm"})
            if (fs::exists(from / part)) fs::rename(from / part, to / part);
    };
    move(other, next);
    move(game.folder, other);
    move(next, game.folder);
    if (!fs::exists(game.folder / "device")) connection.fault = Fault::None;  // a new device has to find the account
    isSecondDevice = !isSecondDevice;
    if (!isClockRight) now = now.PlusSeconds(isSecondDevice ? clockError : -clockError);
    const Balance previous = expected;
    MoveBalance(otherDevice - expected);
    otherDevice = previous;
    Log(isSecondDevice ? "  on the second device" : "  on the first device");
}

PlayerWithTwoDevices::Balance PlayerWithTwoDevices::BalanceIn(const json::value& player) {
    const auto number = [&player](const char* name) {
        json::error_code error;
        const json::value* const found = player.find_pointer(fmt::format("/userdata/currencyData/{}", name), error);
        return found ? static_cast<int>(NumberIn(*found)) : 0;
    };
    return {number("DiamondsAmount"), number("TicketsAmount")};
}

// Follows the device's list of grants that the server doesn't have yet, see `Grants`.
void PlayerWithTwoDevices::OnTreeChanged(const CloudTree::Change& change) {
    const CloudTree::Path& path = change.path;
    if (path.size() != 4 || path[0] != "server" || (path[2] != "gifts" && path[2] != "deliveries")) return;
    const json::object* const grant = change.after.if_object();
    if (!grant || !grant->contains("added")) return;
    const auto added = [sums = grant->at("added").as_object()](const char* name) {
        const json::value* const sum = sums.if_contains(fmt::format("userdata/currencyData/{}/", name));
        return sum ? static_cast<int>(NumberIn(*sum)) : 0;
    };
    // Weeks later, the same name is a new reward, for a chapter that is read again.
    std::vector<Balance>& times = granted[path[3]];
    const DateTime last = std::exchange(grantedAt[path[3]], FrameLoop::Get().Now());
    const bool isNew = !times.empty() && FrameLoop::Get().Now().DaysSince(last) > 12;
    if (isNew) granted[path[3] + last.ToText()] = std::exchange(times, {});
    times.push_back({added("DiamondsAmount"), added("TicketsAmount")});
}

void PlayerWithTwoDevices::CheckMerge(const json::value& before, const json::value& now) {
    const CloudTree::Values values = CloudTree::ValuesIn(now, {});
    for (const auto& [path, text] : CloudTree::ValuesIn(before, {}))
        for (const char* const kept :
             {"/PaidChoiseData2/", "/PaidChoiseDatas/", "/LastPaidChapterIndex/", "CollectedMilestones/"}) {
            if (!path.ends_with(kept)) continue;
            const auto merged = values.find(path);
            const json::value value = merged == values.end() ? nullptr : ParseOrNull(merged->second);
            if (Unite(ParseOrNull(text), value) != value)
                Fail(fmt::format("{} was {}, now {}", path, text, ToJson(value)));
        }
}

void PlayerWithTwoDevices::CheckAtEnd() {
    // A start may give something, which the other device gets at the next visit.
    const auto isSynced = [this] {
        const Balance missing = expected - otherDevice;
        return missing.diamonds == 0 && missing.tickets == 0;
    };
    for (int visit = 0; visit < 3 || (visit < 10 && !isSynced()); ++visit) {
        game.Restart([this, visit] {
            if (visit > 0) SwitchDevice();
        });
        connection.fault = Fault::None;
        StartGame();
        game->engine.http.SetReachable(true);
        Memberships::Get().forced.reset();
        game.RunFor(70);
        Check();
    }
    Balance least = expected - outside, most = least;
    for (const auto& [name, times] : granted) {
        const auto [fewestDiamonds, mostDiamonds] = std::ranges::minmax(times, {}, &Balance::diamonds);
        const auto [fewestTickets, mostTickets] = std::ranges::minmax(times, {}, &Balance::tickets);
        for (const Balance& one : times) {
            least = least - one;
            most = most - one;
        }
        least += {fewestDiamonds.diamonds, fewestTickets.tickets};
        most += {mostDiamonds.diamonds, mostTickets.tickets};
    }
    for (const Balance& has : {expected, otherDevice})
        if (has.diamonds < least.diamonds || has.diamonds > most.diamonds || has.tickets < least.tickets ||
            has.tickets > most.tickets)
            Fail(fmt::format("a device has {} diamonds and {} tickets instead of {} and {}", has.diamonds, has.tickets,
                             least.diamonds, least.tickets));
    CheckPayments(true);
    CheckMemberships();
}

class TwoDevicesAtRandom : public testing::TestWithParam<unsigned> {};

// AT_RANDOM=7 ./test --cloud '*AtRandom*' runs another seed; see tests/app/at_random_test.cpp.
TEST_P(TwoDevicesAtRandom, PlayerOwnsWhatTheEventsOfBothSay) {
    FaultyConnection connection(ServerAddress());
    TestGame::cloud = connection.Address();
    PlayerWithTwoDevices(GetParam(), connection).Play(RandomPlayer::Steps(100));
    TestGame::cloud.reset();
}
INSTANTIATE_TEST_SUITE_P(, TwoDevicesAtRandom, testing::ValuesIn(RandomPlayer::Seeds({2, 4})),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace Quenvel
