#include "userdata/cloud/cloud_platform_service.h"

#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "core/network/connectivity_service.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "platform/cloud_analytics.h"
#include "platform/cloud_server.h"
#include "platform/cloud_sync.h"
#include "platform/crash_reports.h"
#include "platform/product_analytics.h"
#include "userdata/cloud/merge_rules.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/order.h"

namespace Quenvel {

using Outcome = CloudAccounts::Outcome;

CloudNode CloudPlatformService::Player() {
    return CloudTree::Get().Root().Child("users").Child(CloudAccounts::Get().UserId());
}
CloudNode CloudPlatformService::Leaderboard() { return CloudTree::Get().Root().Child("leaderboard"); }
CloudNode CloudPlatformService::LeaderboardCount() { return CloudTree::Get().Root().Child("leaderboardCount"); }

namespace {

// The first player of a database finds others in it.
void FillLeaderboard() {
    if (CloudPlatformService::Leaderboard().Read().Take()) return;
    const json::value others = ParseJson(ReadFile(Game::Content() / "config/leaderboard.json").value_or(""));
    if (!others.is_object()) return;
    CloudPlatformService::Leaderboard().Write(others.at("players"));
    CloudPlatformService::LeaderboardCount().Write(others.at("count"));
}

// As the server does it: whatever a player earns stands on the board.
void FollowPoints(Owner* owner) {
    const CloudNode place = CloudPlatformService::Leaderboard().Child(CloudAccounts::Get().UserId());
    const CloudNode data = CloudPlatformService::Player().Child("userdata").Child("offerData");
    data.Child("MotivationPoints").OnValue(owner, [place](const json::value* points) {
        if (points) place.Write(*points);
    });
}

// What is ordered and not paid yet waits under its number, so that no order of the account takes its place. So does the
// id of the player's memberships.
void SetAside(const CloudNode& player, const std::string& userId) {
    if (!player.Read().Take()) return;
    const CloudNode purchases = player.Child("userdata").Child("purchasingData"), orders = purchases.Child("Orders");
    const json::value all = orders.Read().Take().value_or(nullptr);
    if (all.is_object())
        for (const auto& [product, text] : all.get_object())
            if (const std::optional<Order> order = TryFromJson<Order>(text, "an order");
                order && !order->delivered && !order->number.empty())
                orders.Child(order->number).Write(text);
    const CloudNode customer = player.Child("sub_id");
    const json::value known = customer.Read().Take().value_or(nullptr);
    purchases.Child("FormerCustomers").Child(known.is_string() ? std::string(known.get_string()) : userId).Write(true);
    customer.Remove();
}

}  // namespace

std::string CloudPlatformService::ContentVersion() {
    std::string chosen = LocalSettings::bundleVersion.Get();
    std::erase_if(chosen, [](unsigned char c) { return c <= ' '; });
    const auto isHarmless = [](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || c == '.' || c == '-' || c == '_';
    };
    if (!chosen.empty() && std::ranges::all_of(chosen, isHarmless) && chosen.find("..") == std::string::npos)
        return chosen;
    return ReplaceAll(RemoteConfigProvider::GetOrDefault<std::string>(keys::BookBundlesData), " ", "");
}

Task<std::string> CloudPlatformService::RefreshIdToken() {
    const std::string token = co_await CloudAccounts::Get().FreshToken();
    if (!token.empty()) LocalSettings::ThisRun().apiToken = token;
    co_return LocalSettings::ThisRun().apiToken;
}

Task<> CloudPlatformService::CatchUp() {
    if (CloudServer::Find()) co_await CloudSync::Get().CatchUp();
}

Task<bool> CloudPlatformService::TakePayment(std::string transaction) {
    if (!CloudServer::Find()) co_return true;
    co_return co_await CloudSync::Get().TakePayment(std::move(transaction));
}

void CloudPlatformService::Deliver(const std::string& transaction, json::value what,
                                   const std::function<void()>& give) {
    if (!CloudServer::Find()) return give();
    CloudSync::Get().Deliver(transaction, std::move(what), give);
}

void CloudPlatformService::GiveOnce(const std::string& name, const std::function<void()>& give) {
    if (name.empty() || !CloudServer::Find()) return give();
    CloudSync::Get().GiveOnce(name, give);
}

bool CloudPlatformService::IsDeliveryCertain(const std::string& transaction) {
    return !CloudServer::Find() || CloudSync::Get().HasDelivery(transaction);
}

bool CloudPlatformService::IsAccountCertain() { return !CloudServer::Find() || CloudSync::Get().HasMet(); }

bool CloudPlatformService::IsOwing() { return CloudServer::Find() && CloudSync::Get().IsOwing(); }
std::map<std::string, json::value> CloudPlatformService::Owed() { return CloudSync::Get().Owed(); }

Task<bool> CloudPlatformService::Start() {
    constexpr double longest = 10;  // for the account and its data together
    const double until = FrameLoop::Get().RealTime() + longest;
    if (!co_await SignIn(until)) co_return false;

    const std::string userId = CloudAccounts::Get().UserId();
    CloudAnalytics::Get().SetUserId(userId);
    ProductAnalytics::Get().SetUserId(userId);
    CrashReports::Get().SetUserId(userId);
    GameCore::Events().Publish(SignedInEvent{userId, isNewAccount});
    Game::The<ConnectivityService>().freshToken = &CloudPlatformService::RefreshIdToken;

    fetchingValues = Game::The<RemoteConfigProvider>().Fetch();  // without an answer the earlier values stay
    if (CloudServer::Find()) {
        SetMergeRules(CloudSync::Get());
    } else {
        FillLeaderboard();
        FollowPoints(this);
    }
    if (CloudSync* const sync = CloudSync::Find()) {
        co_await sync->Start(until);
    }
    constexpr double patience = 1;  // what comes later holds from then on
    const std::function<bool()> isOver = [this, end = FrameLoop::Get().RealTime() + patience] {
        return fetchingValues.IsDone() || (CloudServer::Find() && FrameLoop::Get().RealTime() >= end);
    };
    co_await Until(isOver);
    co_return true;
}

// A device that has an account finds it again, whatever was wiped or damaged.
Task<bool> CloudPlatformService::SignIn(double until) {
    CloudAccounts& accounts = CloudAccounts::Get();
    CloudSync* const sync = CloudServer::Find() ? CloudSync::Find() : nullptr;
    if (const std::string chosen = accounts.ChosenId(); sync && !chosen.empty()) {
        sync->MoveTo(chosen);
        accounts.TakeChosenId();
    }
    const bool isLinked = LocalSettings::linkedUser.Get();
    const bool isKnown = sync && CloudServer::Get().IsSignedIn(accounts.UserId());  // its data can be had
    const bool isHere = !accounts.UserId().empty() && (isKnown || Player().Read().Take());
    // Signed out by the server: perhaps the account was deleted, as the player has asked.
    const bool mayBeDeleted = sync && !isKnown && LocalSettings::deleteAccountRequestSent.Get() && sync->HasMet();
    if (isHere && !mayBeDeleted && !(sync && sync->HasFoundAccount())) {
        // Without a GUID it is only what a game still wrote whose account was deleted meanwhile.
        const bool hasGuid = Player().Child("userGuid").Read().Take().has_value();
        const bool isInStep = sync || (isLinked && hasGuid && !CloudTree::Get().WasDamaged());
        if (!isInStep || !accounts.HasDeviceCredential()) Run(LinkDeviceCredential());
        co_return true;
    }
    // Nobody is signed in, or an id that has no data.
    const std::string former = accounts.UserId();
    const CloudNode player = former.empty() ? CloudNode() : Player();
    Task<Outcome> returning = accounts.SignIn(accounts.DeviceCredential());
    const std::function<bool()> isOver = [&] { return returning.IsDone() || FrameLoop::Get().RealTime() >= until; };
    co_await Until(isOver);
    const Outcome returned = returning.IsDone() ? returning.Take() : Outcome::Unavailable;
    returning.Cancel();
    if (returned == Outcome::Done) LocalSettings::linkedUser.Set(true);
    if (returned == Outcome::Done && sync && accounts.UserId() != former) {
        SetAside(player, former);
        sync->MoveTo(accounts.UserId());
    }
    if (isHere && !(mayBeDeleted && returned == Outcome::Refused)) co_return true;
    if (isHere) sync->Drop();
    const bool beginsAlone = sync && returned == Outcome::Unavailable;  // the server hears of this player later
    if (returned != Outcome::Refused && !beginsAlone) co_return returned == Outcome::Done;

    isProgressLost = isLinked && !beginsAlone && !LocalSettings::deleteAccountRequestSent.Get();
    isNewAccount = co_await accounts.SignInAnonymously() == Outcome::Done;
    if (!isNewAccount) co_return false;
    LocalSettings::deleteAccountRequestSent.Set(false);  // it was about the account before
    if (sync) co_return true;                            // which links it as soon as it can
    co_await LinkDeviceCredential();
    co_return true;
}

// Where this fails, the next start tries again.
Task<> CloudPlatformService::LinkDeviceCredential() {
    const Outcome linked = co_await CloudAccounts::Get().Link(CloudAccounts::Get().DeviceCredential());
    if (linked == Outcome::Done || linked == Outcome::HasAccount) LocalSettings::linkedUser.Set(true);
}

}  // namespace Quenvel
