#include <gtest/gtest.h>

#include "engine/net/http.h"
#include "engine/text/json.h"
#include "tests/cloud/cloud_game.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class DeletionTest : public CloudTest {
  public:
    // Waits for the question what to do about the deleted account, which comes after all other windows.
    void WaitForQuestion() {
        const auto isAsked = [] { return dynamic_cast<const MessageWindow*>(WindowsManager::GetTopWindow()); };
        for (int i = 0; i < 50 && !isAsked(); ++i) {
            const DefaultWindow* const top = WindowsManager::GetTopWindow();
            if (!dynamic_cast<const ICachedWindow*>(top)) game.Press(Key::Escape);
            game.RunFor(2);
        }
        EXPECT_TRUE(isAsked());
    }
};

TEST_F(DeletionTest, DeviceDoesNotRestoreDeletedAccount) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId(), token = LogIn();
    Ask("DELETE", "/users/" + user, nullptr, token);
    EXPECT_EQ(lastStatus, 200);
    UserData::Get().currencyData.ticketsAmount.Set(79);
    WaitForQuestion();
    WindowsManager::OpenWindow<ErrorMessageWindow>("by itself");
    game.RunFor(1);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<MessageWindow>())
        << "the question stays on top";
    game.Picture("account_gone");
    game.Tap("noButton");
    game.RunFor(1);
    game.Tap("okayButton");
    EXPECT_EQ(LogIn(), "");
    game.Restart();
    game.Start();
    game.RunFor(10);
    EXPECT_EQ(LogIn(), "") << "the device must not restore the account";
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);

    WaitForQuestion();
    game.Tap("yesButton");
    game.RunFor(1);
    for (int start = 0; start < 2; ++start) {
        game.SimulateKill();  // the second time during the start
        game.Restart();
        if (start > 0) game.Start();
        game.RunFor(0.1);
    }
    game.RunFor(70);
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 79);
    EXPECT_EQ(OnServer(tickets), "79") << "the data belongs to a new player now";
    EXPECT_FALSE(WindowsManager::IsWindowOpen<MessageWindow>());
    Ask("GET", "/classes/Player/" + user, nullptr, LogIn());
    EXPECT_GE(lastStatus, 400);
}

TEST_F(CloudTest, AccountCanHaveSeveralCredentialsThatOthersCannotClaim) {
    using Outcome = CloudAccounts::Outcome;
    game.Start();
    game.RunFor(10);
    CloudAccounts& accounts = CloudAccounts::Get();
    const std::string user = accounts.UserId(), number = user.substr(0, 8);
    const CloudAccounts::Credential email{number + "@example.com", "Zanzibar"}, device = accounts.DeviceCredential();
    for (int time = 0; time < 2; ++time) EXPECT_EQ(Await(accounts.Link(email)), Outcome::Done);
    EXPECT_NE(LogIn(email), "");
    EXPECT_NE(LogIn(), "") << "the device's credential still works";
    EXPECT_EQ(LogIn({email.name, "zanzibar"}), "");
    EXPECT_EQ(Await(accounts.SignIn(email)), Outcome::Done);
    EXPECT_EQ(accounts.UserId(), user);

    const std::string id = user.substr(1) + (user.back() == '0' ? "1" : "0");
    const json::object joined = Ask("POST", "/users", {{"objectId", id}, {"username", id}, {"password", "x"}});
    const std::string other = FromJson<std::string>(joined.at("sessionToken"));
    for (const std::string& name : {email.name, device.name}) {
        Ask("POST", "/functions/link", {{"name", name}, {"secret", "mine"}}, other);
        EXPECT_GE(lastStatus, 400);
        Ask("PUT", "/users/" + id, {{"username", name}}, other);
        EXPECT_GE(lastStatus, 400);
        Ask("POST", "/users", {{"objectId", std::string(28, 'b')}, {"username", name}, {"password", "mine"}});
        EXPECT_GE(lastStatus, 400);
    }
    for (const std::string& as : {other, std::string()}) {
        Ask("GET", "/classes/Credential", nullptr, as);
        EXPECT_GE(lastStatus, 400);
        Ask("POST", "/loginAs", {{"userId", user}}, as);
        EXPECT_GE(lastStatus, 400);
    }
    Ask("POST", "/functions/link", {{"name", "a"}, {"secret", "b"}});
    EXPECT_GE(lastStatus, 400) << "only for signed-in players";
    Ask("POST", "/functions/signIn", {{"name", {{"$ne", "a"}}}, {"secret", "b"}});
    EXPECT_GE(lastStatus, 400);

    EXPECT_EQ(Await(accounts.DeleteAccount()), Outcome::Done);
    EXPECT_EQ(LogIn(email), "");
}

// Support deletes accounts with `./serve --delete`.
TEST_F(CloudTest, PlayerStartsOverAfterRequestedDeletion) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(79);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    LocalSettings::deleteAccountRequestSent.Set(true);
    const std::string command =
        fmt::format("'{}/serve' --data '{}' --delete {}", GameProcess::ResourceFolder().string(),
                    std::getenv("QUENVEL_CLOUD_DATA"), user);
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_EQ(LogIn(), "");
    game.RunFor(70);
    game.Restart();
    game.Start();
    game.RunFor(10);
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    EXPECT_NE(*UserData::Get().currencyData.ticketsAmount, 79);
    EXPECT_FALSE(CloudPlatformService::Get().IsProgressLost());
    EXPECT_NE(LogIn(), "");
}

// Checks tokens with a common JWT library, as other services do.
TEST_F(CloudTest, OtherServicesCanVerifyTokens) {
    game.Start();
    game.RunFor(10);
    const auto isGood = [](const std::string& token) {
        const std::string check =
            fmt::format("node '{}/tests/cloud/check_token.mjs' {} {} {}", GameProcess::ResourceFolder().string(),
                        ServerAddress(), token, CloudAccounts::Get().UserId());
        return std::system(check.c_str()) == 0;
    };
    const std::string token = Await(CloudPlatformService::RefreshIdToken());
    EXPECT_TRUE(isGood(token));
    EXPECT_FALSE(isGood(token.substr(0, token.size() - 4) + "AAAA"));
    Ask("POST", "/functions/token", json::object());
    EXPECT_GE(lastStatus, 400) << "only for accounts";
}

TEST_F(CloudTest, ServerRefusesForeignAndOversizedRequests) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const std::string other(28, 'a'), name = fmt::format("{}@device.invalid", user);
    const std::string id = user.substr(1) + "0";
    const json::object joined = Ask("POST", "/users", {{"objectId", id}, {"username", name}, {"password", "Zanzibar"}});
    const std::string token(joined.at("sessionToken").as_string());
    const json::object own{{"username", name}, {"password", "Zanzibar"}};
    json::object longLogin = own, removals, leases;
    longLogin["password"] = json::string(1'000'000, 'x');
    for (int i = 0; i < 2000; ++i) {
        removals[fmt::format("data.value{}", i)] = {{"__op", "Delete"}};
        leases[fmt::format("payment{}", i)] = "device";
    }
    const json::object foreign{
        {"objectId", other}, {"username", other}, {"password", "x"}, {"authData.google", {{"id", "1"}}}};
    const json::value increment{{"__op", "Increment"}, {"amount", 1}};
    std::string manyDots = "data";
    while (manyDots.size() < 1'000'000) manyDots += ".a";
    const struct {
        const char* method;
        std::string path;
        json::value body;
    } attempts[] = {
        {"GET", "/classes/Player/" + user, nullptr},
        {"PUT", "/classes/Player/" + user, {{"data." + diamonds, "1"}}},
        {"DELETE", "/classes/Player/" + user, nullptr},
        {"GET", "/classes/Player", nullptr},
        {"POST", "/classes/Player", {{"objectId", other}}},
        {"GET", "/users", nullptr},
        {"GET", "/users/" + user, nullptr},
        {"PUT", "/users/" + user, {{"password", "x"}}},
        {"DELETE", "/users/" + user, nullptr},
        {"POST", "/classes/Anything", {{"a", 1}}},
        {"PUT", "/classes/Player/" + id, {{"anything", 1}}},
        {"PUT", "/config", {{"params", {{"EnableChats", "1"}}}}},
        {"GET", "/schemas", nullptr},
        {"GET", "/classes/token_keys", nullptr},
        {"POST", "/users", {{"objectId", "role:admin"}, {"username", "x" + id}, {"password", "x"}}},
        {"POST", "/users", foreign},  // would claim an identity that nobody has checked
        {"POST", "/files/a.txt", {{"a", 1}}},
        {"PUT", "/classes/Player/" + id, {{"objectId", other}}},
        {"PUT", "/classes/Player/" + id, {{"leases", leases}}},
        {"PUT", "/classes/Player/" + id, {{"data.$1:raw", increment}}},  // would insert a value into SQL unescaped
        {"PUT", "/classes/Player/" + id, {{manyDots, "1"}}},             // would keep the server busy for minutes
        // Would appear in the database's log.
        {"PUT", "/classes/Player/" + id, {{"revision", {{"__op", "Increment"}, {"amount", "Zanzibar"}}}}},
        {"PUT", "/classes/Player/" + id, {{"leases.a", {{"phone", "a"}, {"until", "Zanzibar"}}}}},
        {"POST", "/roles", {{"name", id}, {"ACL", {{"*", {{"read", true}}}}}}},
        {"GET", "/roles?where=%7B%22name%22%3A%7B%22%24regex%22%3A%22a%22%7D%7D", nullptr},
        {"POST", "/installations", {{"deviceType", "ios"}, {"installationId", id}, {"new" + id, "x"}}},
        {"GET", "/sessions", nullptr},
        {"POST", "/login", longLogin},
        // The sign-in limits apply only to the plain path.
        {"POST", "/batch", {{"requests", {{{"method", "POST"}, {"path", "/parse/login"}, {"body", own}}}}}},
        {"POST", "/login?x", own},
        {"GET", "/login?username=" + name + "&password=Zanzibar", nullptr},
        {"GET", "/verifyPassword?username=" + name + "&password=Zanzibar", nullptr},
        {"POST", "/functions/%74oken", json::object()},
    };
    for (const auto& [method, path, body] : attempts)
        for (const std::string& as : {token, std::string()}) {
            Ask(method, path, body, as);
            EXPECT_GE(lastStatus, 400) << method << " " << path << (as.empty() ? " signed out" : " as another player");
        }
    Ask("PUT", "/classes/Player/" + id, {{"data.value1", "1"}, {"data.kept", "2"}}, token);
    Ask("PUT", "/classes/Player/" + id, removals, token);
    const json::object data = Ask("GET", "/classes/Player/" + id, nullptr, token).at("data").as_object();
    EXPECT_EQ(data, json::object({{"kept", "2"}})) << "players can read and change their own data";
    HttpRequest named{.url = ServerAddress() + "/classes/Player/" + id, .method = "PUT"};
    named.headers = {{"Content-Type", "application/json"}};
    named.body = ToJson(json::object{{"_ApplicationId", "quenvel"}, {"_SessionToken", token}});
    EXPECT_GE(Await(Http::Get().Send(std::move(named))).status, 400) << "the application ID must be in a header";
}

}  // namespace
}  // namespace Quenvel
