#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Manages the player's account. The player stays signed in until the device's settings are wiped; after that, a
// credential leads back to the account. Accounts are stored on the server or, without one, in the cloud tree, which has
// only hashes of the secrets.
class CloudAccounts : public Current<CloudAccounts> {
  public:
    // The device's credential is stored in `deviceFile`, which only this user can read. It is created when first
    // needed, and again if the file is damaged.
    explicit CloudAccounts(std::filesystem::path deviceFile) : file(std::move(deviceFile)) {}
    struct Credential {
        std::string name;
        std::string secret;
    };
    Credential DeviceCredential() const;
    bool HasDeviceCredential() const;

    std::string UserId() const;  // empty if nobody is signed in

    enum class Outcome {
        Done,
        HasAccount,   // the credential belongs to another account
        Refused,      // a wrong secret, or nobody is signed in
        Unavailable,  // no network, or the server failed: try again later
    };
    Task<Outcome> SignInAnonymously();          // the server gets the account with the first linked credential
    Task<Outcome> Link(Credential credential);  // to the signed-in player's account
    Task<Outcome> SignIn(Credential credential);
    Task<Outcome> DeleteAccount();  // of the signed-in player
    void SignOut();

    // Chooses another ID for a player who continues after the account was deleted. The next start moves the player's
    // data there before it calls `UseChosenId`.
    void ChooseNewId();
    std::string ChosenId() const;  // empty if there is none
    void UseChosenId();

    // Returns a token that proves to other services who the player is. It expires after some minutes: request a new one
    // each time, and never store it. The players' server signs it (cloud/tokens.mjs). Empty if the request failed.
    Task<std::string> FreshToken();

    std::optional<Outcome> forced;  // for tests: the outcome of every request

  private:
    bool IsWithServer() const;
    static Task<Outcome> Ask(std::optional<Outcome> forced, std::function<Outcome()> request);
    static Task<Outcome> Change(std::optional<Outcome> forced, std::function<Outcome()> request);

    const std::filesystem::path file;
};

}  // namespace Quenvel
