#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Who the player is to the servers. Who is signed in stays so until the device's settings are wiped; a credential finds
// the account again after that. They lie with the server, or, where there is none, in the cloud tree, which knows only
// the hashes of secrets.
class CloudAccounts : public Current<CloudAccounts> {
  public:
    // Names this device and proves that it is the same one. Made when first asked for, in a file for the user alone,
    // and again when that file was damaged.
    explicit CloudAccounts(std::filesystem::path deviceFile) : file(std::move(deviceFile)) {}
    struct Credential {
        std::string name;
        std::string secret;
    };
    Credential DeviceCredential() const;
    bool HasDeviceCredential() const;

    std::string UserId() const;  // empty: nobody is signed in

    enum class Outcome {
        Done,
        HasAccount,   // the credential belongs to another account
        Refused,      // a wrong secret, or nobody is signed in
        Unavailable,  // no network, or the server failed: try again later
    };
    Task<Outcome> SignInAnonymously();          // the server hears of it with the first credential that is linked
    Task<Outcome> Link(Credential credential);  // to who is signed in
    Task<Outcome> SignIn(Credential credential);
    Task<Outcome> DeleteAccount();  // of who is signed in
    void SignOut();

    // Another id, for who goes on as a new player. The next start moves the player's data there, then takes it on.
    void ChooseNewId();
    std::string ChosenId() const;  // empty: none
    void TakeChosenId();

    // Proves to other servers who is signed in, for some minutes: ask for a new one each time. The players' server
    // signs it (cloud/tokens.mjs). Keep it in memory alone. Empty: none to be had.
    Task<std::string> FreshToken();

    std::optional<Outcome> forced;  // what every request comes to, so that a test can have it fail

  private:
    bool IsWithServer() const;
    static Task<Outcome> Ask(std::optional<Outcome> forced, std::function<Outcome()> request);
    static Task<Outcome> Change(std::optional<Outcome> forced, std::function<Outcome()> request);

    const std::filesystem::path file;
};

}  // namespace Quenvel
