#include "platform/cloud_accounts.h"

#include "engine/net/http.h"
#include "engine/storage/device_settings.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "platform/cloud_server.h"
#include "platform/cloud_tree.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

constexpr const char* signedInKey = "cloud_user_id";
constexpr const char* chosenKey = "next_cloud_user_id";
constexpr std::size_t idLength = 32;
constexpr std::size_t secretLength = 64;

std::string NewUserId() { return RandomId().substr(0, 28); }

struct Device {
    std::string id;
    std::string secret;
};
BOOST_DESCRIBE_STRUCT(Device, (), (id, secret))

// Returns nullopt if there is no valid file. Errors aren't logged, because they would contain the secret.
std::optional<Device> ReadDevice(const std::filesystem::path& file) {
    const auto isHex = [](const std::string& text, std::size_t length) {
        return text.size() == length && text.find_first_not_of("0123456789abcdef") == std::string::npos;
    };
    std::optional<Device> device;
    try {
        device = FromJson<Device>(ReadFile(file).value_or(""));
        if (!isHex(device->id, idLength) || !isHex(device->secret, secretLength)) device.reset();
    } catch (const JsonError&) {
        device.reset();
    }
    return device;
}

struct Account {
    std::string userId;
    std::string secretHash;
};
BOOST_DESCRIBE_STRUCT(Account, (), (userId, secretHash))

CloudNode Accounts() { return CloudTree::Get().Root().Child("accounts"); }

std::optional<Account> FindAccount(const std::string& name) {
    const std::optional<json::value> found = Accounts().Child(name).Read();
    return found ? std::optional(FromJson<Account>(*found)) : std::nullopt;
}

using Outcome = CloudAccounts::Outcome;

Outcome OutcomeOf(const CloudServer::Response& response) {
    return response.IsSuccess() ? Outcome::Done : response.IsRefusal() ? Outcome::Refused : Outcome::Unavailable;
}

// The credential may be the account's own name and password, or one that was linked later.
Task<Outcome> LogIn(CloudAccounts::Credential credential) {
    json::object login{{"username", credential.name}, {"password", credential.secret}};
    const Outcome outcome = OutcomeOf(co_await CloudServer::Get().Ask("POST", "/login", std::move(login)));
    if (outcome != Outcome::Refused) co_return outcome;
    json::object linked{{"name", credential.name}, {"secret", credential.secret}};
    co_return OutcomeOf(co_await CloudServer::Get().Ask("POST", "/functions/signIn", std::move(linked)));
}

bool IsTaken(const CloudServer::Response& response) {
    return response.code == CloudServer::nameTaken || response.code == CloudServer::accountTaken;
}

// Linking the first credential creates the account on the server. If the server knows that credential already, the
// response to an earlier request may have been lost.
Task<Outcome> LinkAtServer(CloudAccounts::Credential credential, std::string userId) {
    if (userId.empty()) co_return Outcome::Refused;
    if (CloudServer::Get().IsSignedIn(userId)) {
        json::object another{{"name", credential.name}, {"secret", credential.secret}};
        const CloudServer::Response added =
            co_await CloudServer::Get().Ask("POST", "/functions/link", std::move(another));
        co_return IsTaken(added) ? Outcome::HasAccount : OutcomeOf(added);
    }
    json::object body{{"username", credential.name}, {"password", credential.secret}, {"objectId", userId}};
    const CloudServer::Response response = co_await CloudServer::Get().Ask("POST", "/users", std::move(body));
    if (!IsTaken(response)) co_return OutcomeOf(response);
    const Outcome outcome = co_await LogIn(std::move(credential));
    const bool isOtherAccount = outcome == Outcome::Done && !CloudServer::Get().IsSignedIn(userId);
    co_return isOtherAccount ? Outcome::HasAccount : outcome;
}

Task<Outcome> SignInAtServer(CloudAccounts::Credential credential) {
    const Outcome outcome = co_await LogIn(std::move(credential));
    const std::string& userId = CloudServer::Get().UserId();
    if (outcome == Outcome::Done && userId.empty()) co_return Outcome::Unavailable;  // the response has no session
    if (outcome == Outcome::Done) DeviceSettings::Get().Set(signedInKey, userId);
    co_return outcome;
}

Task<Outcome> DeleteAtServer(std::string userId) {
    const Outcome outcome = OutcomeOf(co_await CloudServer::Get().Ask("DELETE", "/users/" + userId));
    if (outcome == Outcome::Done) {
        CloudServer::Get().SignOut();
        CloudAccounts::Get().SignOut();
    }
    co_return outcome;
}

}  // namespace

bool CloudAccounts::HasDeviceCredential() const { return ReadDevice(file).has_value(); }

CloudAccounts::Credential CloudAccounts::DeviceCredential() const {
    std::optional<Device> device = ReadDevice(file);
    if (!device) {
        if (std::filesystem::exists(file))
            spdlog::error("The device's damaged credential was renamed to {}, and a new one is created",
                          MoveAside(file).string());
        device = {RandomId().substr(0, idLength), RandomId()};
        WriteFile(file, ToJson(*device));
    }
    return {device->id + "@device.invalid", device->secret};
}

std::string CloudAccounts::UserId() const { return DeviceSettings::Get().GetText(signedInKey); }

bool CloudAccounts::IsWithServer() const { return CloudServer::Find() && !forced; }

void CloudAccounts::SignOut() { DeviceSettings::Get().Remove(signedInKey); }

void CloudAccounts::ChooseNewId() { DeviceSettings::Get().Set(chosenKey, NewUserId()); }
std::string CloudAccounts::ChosenId() const { return DeviceSettings::Get().GetText(chosenKey); }
void CloudAccounts::UseChosenId() {  // both changes reach the disk together
    DeviceSettings::Get().Set(signedInKey, ChosenId());
    DeviceSettings::Get().Remove(chosenKey);
}

Task<CloudAccounts::Outcome> CloudAccounts::SignInAnonymously() {
    const auto create = [] {
        DeviceSettings::Get().Set(signedInKey, NewUserId());
        return Outcome::Done;
    };
    if (IsWithServer()) co_return create();  // `Link` tells the server
    co_return co_await Ask(forced, create);
}

Task<CloudAccounts::Outcome> CloudAccounts::Link(Credential credential) {
    if (IsWithServer()) return LinkAtServer(std::move(credential), UserId());
    return Change(forced, [credential = std::move(credential), userId = UserId()] {
        if (userId.empty()) return Outcome::Refused;
        if (const std::optional<Account> account = FindAccount(credential.name))
            return account->userId == userId ? Outcome::Done : Outcome::HasAccount;
        Accounts().Child(credential.name).Write(WriteValue(Account{userId, Sha256(credential.secret)}));
        return Outcome::Done;
    });
}

Task<CloudAccounts::Outcome> CloudAccounts::SignIn(Credential credential) {
    if (IsWithServer()) return SignInAtServer(std::move(credential));
    return Ask(forced, [credential = std::move(credential)] {
        const std::optional<Account> account = FindAccount(credential.name);
        if (!account || account->secretHash != Sha256(credential.secret)) return Outcome::Refused;
        DeviceSettings::Get().Set(signedInKey, account->userId);
        return Outcome::Done;
    });
}

Task<CloudAccounts::Outcome> CloudAccounts::DeleteAccount() {
    if (IsWithServer()) return DeleteAtServer(UserId());
    return Change(forced, [this, userId = UserId()] {
        if (userId.empty()) return Outcome::Refused;
        const json::value accounts = Accounts().Read().value_or(json::object());
        for (const auto& [name, account] : accounts.as_object())
            if (FromJson<Account>(account).userId == userId) Accounts().Child(name).Remove();
        SignOut();
        return Outcome::Done;
    });
}

Task<std::string> CloudAccounts::FreshToken() {
    if (IsWithServer()) {
        const CloudServer::Response response =
            co_await CloudServer::Get().Ask("POST", "/functions/token", json::object());
        co_return response.Text("result");
    }
    const auto isSignedIn = [userId = UserId()] { return userId.empty() ? Outcome::Refused : Outcome::Done; };
    co_return co_await Ask(forced, isSignedIn) == Outcome::Done ? RandomId() : "";
}

Task<CloudAccounts::Outcome> CloudAccounts::Ask(std::optional<Outcome> forced, std::function<Outcome()> request) {
    if (forced) co_return *forced;
    if (const Http* const http = Http::Find(); http && !http->IsReachable()) co_return Outcome::Unavailable;
    try {
        co_return request();
    } catch (const std::exception& error) {
        spdlog::error("A request for the player's account failed: {}", error.what());
        co_return Outcome::Unavailable;
    }
}

// Ends when the change is on disk.
Task<CloudAccounts::Outcome> CloudAccounts::Change(std::optional<Outcome> forced, std::function<Outcome()> request) {
    const Outcome outcome = co_await Ask(forced, std::move(request));
    if (forced || outcome != Outcome::Done) co_return outcome;
    co_return co_await CloudTree::Get().TrySave() ? Outcome::Done : Outcome::Unavailable;
}

}  // namespace Quenvel
