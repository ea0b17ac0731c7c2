#include "userdata/cloud/cloud_platform_service.h"

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/network/connectivity_service.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "platform/cloud_analytics.h"
#include "platform/cloud_server.h"
#include "platform/cloud_sync.h"
#include "platform/crash_reports.h"
#include "platform/product_analytics.h"
#include "platform/remote_values.h"
#include "userdata/cloud/merge_rules.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/order.h"

namespace Quenvel {

using Outcome = CloudAccounts::Outcome;

static CloudNode PlayerNode(const std::string& userId) { return CloudTree::Get().Root().Child("users").Child(userId); }

CloudNode CloudPlatformService::Player() { return PlayerNode(CloudAccounts::Get().UserId()); }
CloudNode CloudPlatformService::Leaderboard() { return CloudTree::Get().Root().Child("leaderboard"); }
CloudNode CloudPlatformService::LeaderboardCount() { return CloudTree::Get().Root().Child("leaderboardCount"); }

namespace {

// Without a server, the leaderboard is filled with sample players.
void FillLeaderboard() {
    if (CloudPlatformService::Leaderboard().Read()) return;
    const json::value others = ParseJson(ReadFile(Game::Content() / "config/leaderboard.json").value_or(""));
    if (!others.is_object()) return;
    CloudPlatformService::Leaderboard().Write(others.at("players"));
    CloudPlatformService::LeaderboardCount().Write(others.at("count"));
}

// Without a server, keeps the player's entry on the leaderboard up to date.
void FollowPoints(Owner* owner) {
    const CloudNode entry = CloudPlatformService::Leaderboard().Child(CloudAccounts::Get().UserId());
    const CloudNode data = CloudPlatformService::Player().Child("userdata").Child("offerData");
    data.Child("MotivationPoints").OnValue(owner, [entry](const json::value* points) {
        if (points) entry.Write(*points);
    });
}

// Prepares the player's data for the move to another account. Orders that aren't delivered yet are stored under their
// numbers, where no order of that account replaces them. The player's ID at the membership service is stored as a
// former one.
void SetPurchasesAside(const std::string& userId) {
    const CloudNode player = PlayerNode(userId);
    if (!player.Read()) return;
    const CloudNode purchases = player.Child("userdata").Child("purchasingData"), orders = purchases.Child("Orders");
    const json::value all = orders.Read().value_or(nullptr);
    if (all.is_object())
        for (const auto& [product, text] : all.get_object())
            if (const std::optional<Order> order = TryFromJson<Order>(text, "an order");
                order && !order->delivered && !order->number.empty())
                orders.Child(order->number).Write(text);
    const CloudNode customer = player.Child("sub_id");
    const json::value known = customer.Read().value_or(nullptr);
    purchases.Child("FormerCustomers").Child(known.is_string() ? std::string(known.get_string()) : userId).Write(true);
    customer.Remove();
}

// --- Signing in ------------------------------------------------------------------------------------------------------

// Starts using the new ID that the player got after the account was deleted elsewhere.
void SwitchToChosenId() {
    CloudAccounts& accounts = CloudAccounts::Get();
    if (accounts.ChosenId().empty()) return;
    CloudSync::Get().MoveTo(accounts.ChosenId());
    accounts.UseChosenId();
}

bool HasSession() { return CloudServer::Find() && CloudServer::Get().IsSignedIn(CloudAccounts::Get().UserId()); }

// Either on this device, or on the server, where the device has a session.
bool HasPlayerData() {
    if (CloudAccounts::Get().UserId().empty()) return false;
    return HasSession() || CloudPlatformService::Player().Read();
}

// True if the player requested the deletion and the server has ended the session since.
bool MayBeDeleted() {
    const bool wasDeletionRequested = LocalSettings::deleteAccountRequestSent.Get();
    return CloudServer::Find() && !HasSession() && wasDeletionRequested && CloudSync::Get().HasSynced();
}

bool HasFoundAccount() { return CloudServer::Find() && CloudSync::Get().HasFoundAccount(); }

// Signs in with the device's credential, which survives damaged data and a reinstall. If the account isn't the one of
// the data on this device, the data is moved to it.
Task<Outcome> ReturnToAccount(double until) {
    CloudAccounts& accounts = CloudAccounts::Get();
    if (!accounts.HasDeviceCredential()) co_return Outcome::Refused;  // a new credential has no account
    const std::string former = accounts.UserId();
    Task<Outcome> signingIn = accounts.SignIn(accounts.DeviceCredential());
    co_await Until([&] { return signingIn.IsDone() || FrameLoop::Get().RealTime() >= until; });
    const Outcome outcome = signingIn.IsDone() ? signingIn.Take() : Outcome::Unavailable;
    signingIn.Cancel();
    if (outcome != Outcome::Done) co_return outcome;

    LocalSettings::linkedUser.Set(true);
    if (CloudServer::Find() && accounts.UserId() != former) {
        if (!former.empty()) SetPurchasesAside(former);
        CloudSync::Get().MoveTo(accounts.UserId());
    }
    co_return outcome;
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

Task<bool> CloudPlatformService::ClaimPayment(std::string transaction) {
    if (!CloudServer::Find()) co_return true;
    co_return co_await CloudSync::Get().ClaimPayment(std::move(transaction));
}

void CloudPlatformService::Deliver(const std::string& transaction, json::value what,
                                   const std::function<void()>& give) {
    if (!CloudServer::Find()) return give();
    CloudSync::Get().Deliver(transaction, std::move(what), give);
}

void CloudPlatformService::GrantOnce(const std::string& name, const std::function<void()>& give) {
    if (name.empty() || !CloudServer::Find()) return give();
    CloudSync::Get().GrantOnce(name, give);
}

bool CloudPlatformService::IsDeliveryConfirmed(const std::string& transaction) {
    return !CloudServer::Find() || CloudSync::Get().IsDeliveryConfirmed(transaction);
}

bool CloudPlatformService::IsAccountSynced() { return !CloudServer::Find() || CloudSync::Get().HasSynced(); }

bool CloudPlatformService::HasUnsentDeliveries() {
    return CloudServer::Find() && CloudSync::Get().HasUnsentDeliveries();
}
std::map<std::string, json::value> CloudPlatformService::UnsentDeliveries() {
    return CloudSync::Get().UnsentDeliveries();
}

Task<bool> CloudPlatformService::Start() {
    constexpr double maxWait = 10;  // seconds, for the account and its data together
    const double until = FrameLoop::Get().RealTime() + maxWait;
    if (!co_await SignIn(until)) co_return false;

    const std::string userId = CloudAccounts::Get().UserId();
    Logger::Log(*this, "signed in as {}", userId);
    CloudAnalytics::Get().SetUserId(userId);
    ProductAnalytics::Get().SetUserId(userId);
    CrashReports::Get().SetUserId(userId);
    EventsManager::Get().Publish(SignedInEvent{userId, isNewAccount});
    ConnectivityService::Get().freshToken = &CloudPlatformService::RefreshIdToken;

    fetchingValues = RemoteConfigProvider::Fetch();
    constexpr double maxValuesWait = 1;  // values that arrive later apply at the next start
    double end = FrameLoop::Get().RealTime() + maxValuesWait;
    if (!RemoteValues::Get().HaveBeenFetched()) end = std::max(end, until);  // the device has none to start with
    if (CloudServer::Find()) {
        SetMergeRules(CloudSync::Get());
    } else {
        FillLeaderboard();
        FollowPoints(this);
    }
    if (CloudSync* const sync = CloudSync::Find()) co_await sync->Start(until);
    co_await Until(
        [this, end] { return fetchingValues.IsDone() || (CloudServer::Find() && FrameLoop::Get().RealTime() >= end); });
    RemoteConfigProvider::Get().Activate();
    co_return true;
}

// Continues with the account of this device, or creates one if there is none.
Task<bool> CloudPlatformService::SignIn(double until) {
    if (CloudServer::Find()) SwitchToChosenId();
    const bool hasData = HasPlayerData(), mayBeDeleted = MayBeDeleted();
    if (hasData && !mayBeDeleted && !HasFoundAccount()) {
        KeepAccount();
        co_return true;
    }

    const Outcome outcome = co_await ReturnToAccount(until);
    if (outcome == Outcome::Done) co_return true;
    if (hasData) {
        const bool isDeleted = mayBeDeleted && outcome == Outcome::Refused;
        if (!isDeleted) co_return true;  // with the data on this device
        CloudSync::Get().DeleteLocalData();
    }
    // With a server, the player can start offline. The server gets the account later.
    if (outcome == Outcome::Unavailable && !CloudServer::Find()) co_return false;
    co_return co_await CreateAccount(outcome);
}

void CloudPlatformService::KeepAccount() {
    // Data without a GUID was written by a game that was still running when the account was deleted.
    const bool hasGuid = Player().Child("userGuid").Read().has_value();
    const bool isLinked = LocalSettings::linkedUser.Get() && hasGuid && !CloudTree::Get().WasDamaged();
    const bool needsLink = !CloudServer::Find() && !isLinked;  // with a server, `CloudSync` links the account
    if (needsLink || !CloudAccounts::Get().HasDeviceCredential()) Run(LinkDeviceCredential());
}

// `outcome` is the reason why the player can't return to the device's account.
Task<bool> CloudPlatformService::CreateAccount(Outcome outcome) {
    const bool wasDeletionRequested = LocalSettings::deleteAccountRequestSent.Get();
    isProgressLost = outcome == Outcome::Refused && LocalSettings::linkedUser.Get() && !wasDeletionRequested;
    isNewAccount = co_await CloudAccounts::Get().SignInAnonymously() == Outcome::Done;
    if (!isNewAccount) co_return false;
    LocalSettings::deleteAccountRequestSent.Set(false);         // the request was for the previous account
    if (!CloudServer::Find()) co_await LinkDeviceCredential();  // with a server, `CloudSync` links the account
    co_return true;
}

// If this fails, the next start tries again.
Task<> CloudPlatformService::LinkDeviceCredential() {
    const Outcome linked = co_await CloudAccounts::Get().Link(CloudAccounts::Get().DeviceCredential());
    if (linked == Outcome::Done || linked == Outcome::HasAccount) LocalSettings::linkedUser.Set(true);
}

}  // namespace Quenvel
