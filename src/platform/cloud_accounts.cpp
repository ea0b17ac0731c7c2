#include "platform/cloud_accounts.h"

#include "engine/net/http.h"
#include "engine/storage/device_settings.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "platform/cloud_tree.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

constexpr const char* signedInKey = "cloud_user_id";

struct Device {
    std::string id;
    std::string secret;
};
BOOST_DESCRIBE_STRUCT(Device, (), (id, secret))

struct Account {
    std::string userId;
    std::string secretHash;
};
BOOST_DESCRIBE_STRUCT(Account, (), (userId, secretHash))

CloudNode Accounts() { return CloudTree::Get().Root().Child("accounts"); }

std::optional<Account> FindAccount(const std::string& name) {
    const std::optional<json::value> found = Accounts().Child(name).Read().Take();
    return found ? std::optional(FromJson<Account>(*found)) : std::nullopt;
}

}  // namespace

CloudAccounts::Credential CloudAccounts::DeviceCredential() const {
    Device device;
    if (const std::optional<std::string> known = ReadFile(file)) {
        device = FromJson<Device>(*known);
    } else {
        device = {RandomId().substr(0, 32), RandomId()};
        WriteFile(file, ToJson(device));
    }
    return {device.id + "@device.invalid", device.secret};
}

std::string CloudAccounts::UserId() const { return DeviceSettings::Get().GetText(signedInKey); }

void CloudAccounts::SignOut() { DeviceSettings::Get().Remove(signedInKey); }

Task<CloudAccounts::Outcome> CloudAccounts::SignInAnonymously() {
    return Ask(forced, [] {
        DeviceSettings::Get().Set(signedInKey, RandomId().substr(0, 28));
        return Outcome::Done;
    });
}

Task<CloudAccounts::Outcome> CloudAccounts::Link(Credential credential) {
    return Ask(forced, [credential = std::move(credential), userId = UserId()] {
        if (userId.empty()) return Outcome::Refused;
        if (const std::optional<Account> account = FindAccount(credential.name))
            return account->userId == userId ? Outcome::Done : Outcome::HasAccount;
        Accounts().Child(credential.name).Write(WriteValue(Account{userId, Sha256(credential.secret)}));
        return Outcome::Done;
    });
}

Task<CloudAccounts::Outcome> CloudAccounts::SignIn(Credential credential) {
    return Ask(forced, [credential = std::move(credential)] {
        const std::optional<Account> account = FindAccount(credential.name);
        if (!account || account->secretHash != Sha256(credential.secret)) return Outcome::Refused;
        DeviceSettings::Get().Set(signedInKey, account->userId);
        return Outcome::Done;
    });
}

Task<CloudAccounts::Outcome> CloudAccounts::DeleteAccount() {
    return Ask(forced, [this, userId = UserId()] {
        if (userId.empty()) return Outcome::Refused;
        const json::value accounts = Accounts().Read().Take().value_or(json::object());
        for (const auto& [name, account] : accounts.as_object())
            if (FromJson<Account>(account).userId == userId) Accounts().Child(name).Remove();
        SignOut();
        return Outcome::Done;
    });
}

Task<std::string> CloudAccounts::FreshToken() {
    const std::function<Outcome()> isSignedIn = [userId = UserId()] {
        return userId.empty() ? Outcome::Refused : Outcome::Done;
    };
    const Outcome outcome = co_await Ask(forced, isSignedIn);
    co_return outcome == Outcome::Done ? RandomId() : "";
}

Task<CloudAccounts::Outcome> CloudAccounts::Ask(std::optional<Outcome> forced, std::function<Outcome()> request) {
    if (forced) co_return *forced;
    if (const Http* const http = Http::Find(); http && !http->IsReachable()) co_return Outcome::Unavailable;
    Outcome outcome = Outcome::Unavailable;
    try {
        outcome = request();
    } catch (const std::exception& error) {
        spdlog::error("The accounts cannot be asked: {}", error.what());
    }
    co_await CloudTree::Get().Saved();
    co_return outcome;
}

}  // namespace Quenvel
