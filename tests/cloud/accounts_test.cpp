#include <gtest/gtest.h>

#include "cloud/cloud_game.h"
#include "engine/net/http.h"
#include "engine/text/json.h"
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
    // The player is asked once nothing else lies over the menu.
    void FindQuestion() {
        const auto isAsked = [] { return dynamic_cast<const MessageWindow*>(WindowsManager::GetTopWindow()); };
        for (int i = 0; i < 50 && !isAsked(); ++i) {
            const DefaultWindow* const top = WindowsManager::GetTopWindow();
            if (!dynamic_cast<const ICachedWindow*>(top)) game.Press(Key::Escape);
            game.RunFor(2);
        }
        EXPECT_TRUE(isAsked());
    }
};

TEST_F(DeletionTest, ADeletedAccountIsGoneAndStaysGone) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId(), token = LogIn();
    Ask("DELETE", "/users/" + user, nullptr, token);
    EXPECT_EQ(lastStatus, 200);
    UserData::Get().currencyData.ticketsAmount.Set(79);
    FindQuestion();
    WindowsManager::OpenWindow<ErrorMessageWindow>("by itself");
    game.RunFor(1);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<MessageWindow>()) << "it is answered first";
    game.Picture("account_gone");
    game.Tap("noButton");
    game.RunFor(1);
    game.Tap("okayButton");
    EXPECT_EQ(LogIn(), "");
    game.Restart();
    game.Start();
    game.RunFor(10);
    EXPECT_EQ(LogIn(), "") << "this phone doesn't bring it back";
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);

    FindQuestion();
    game.Tap("yesButton");
    game.RunFor(1);
    for (int start = 0; start < 2; ++start) {
        game.KillHere();  // also in the midst of the start
        game.Restart();
        if (start > 0) game.Start();
        game.RunFor(0.1);
    }
    game.RunFor(70);
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 79);
    EXPECT_EQ(OnServer(tickets), "79") << "all that was there goes on as a new player's";
    EXPECT_FALSE(WindowsManager::IsWindowOpen<MessageWindow>());
    Ask("GET", "/classes/Player/" + user, nullptr, LogIn());
    EXPECT_GE(lastStatus, 400);
}

TEST_F(CloudTest, AnAccountHasSeveralCredentialsAndNobodyTakesAnother) {
    using Outcome = CloudAccounts::Outcome;
    game.Start();
    game.RunFor(10);
    CloudAccounts& accounts = CloudAccounts::Get();
    const std::string user = accounts.UserId(), number = user.substr(0, 8);
    const CloudAccounts::Credential letter{number + "@example.com", "Zanzibar"}, device = accounts.DeviceCredential();
    for (int time = 0; time < 2; ++time) EXPECT_EQ(Await(accounts.Link(letter)), Outcome::Done);
    EXPECT_NE(LogIn(letter), "");
    EXPECT_NE(LogIn(), "") << "the device's holds on";
    EXPECT_EQ(LogIn({letter.name, "zanzibar"}), "");
    EXPECT_EQ(Await(accounts.SignIn(letter)), Outcome::Done);
    EXPECT_EQ(accounts.UserId(), user);

    const std::string id = user.substr(1) + (user.back() == '0' ? "1" : "0");
    const json::object joined = Ask("POST", "/users", {{"objectId", id}, {"username", id}, {"password", "x"}});
    const std::string other = FromJson<std::string>(joined.at("sessionToken"));
    for (const std::string& name : {letter.name, device.name}) {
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
    EXPECT_GE(lastStatus, 400) << "for who is signed in alone";
    Ask("POST", "/functions/signIn", {{"name", {{"$ne", "a"}}}, {"secret", "b"}});
    EXPECT_GE(lastStatus, 400);

    EXPECT_EQ(Await(accounts.DeleteAccount()), Outcome::Done);
    EXPECT_EQ(LogIn(letter), "");
}

// By ./serve --delete, which the letter's reader calls.
TEST_F(CloudTest, WhoAskedForTheDeletionBeginsAnew) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(79);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    LocalSettings::deleteAccountRequestSent.Set(true);
    const std::string command = fmt::format("{}/serve --data '{}' --delete {}", GameProcess::ResourceFolder().string(),
                                            std::getenv("QUENVEL_CLOUD_DATA"), user);
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_EQ(LogIn(), "");
    game.RunFor(70);
    game.Restart();
    game.Start();
    game.RunFor(10);
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    EXPECT_NE(*UserData::Get().currencyData.ticketsAmount, 79);
    EXPECT_FALSE(GameServices::Get<CloudPlatformService>().IsProgressLost());
    EXPECT_NE(LogIn(), "");
}

// With what other services use to check such tokens.
TEST_F(CloudTest, AnybodyCanCheckWhoAPlayerIs) {
    game.Start();
    game.RunFor(10);
    const auto ask = [&] {
        Task<std::string> asking = CloudPlatformService::RefreshIdToken();
        while (!asking.IsDone()) game.RunFor(0.03);
        return asking.Take();
    };
    const auto isGood = [](const std::string& token) {
        const std::string check =
            fmt::format("node {}/tests/cloud/check_token.mjs {} {} {}", GameProcess::ResourceFolder().string(),
                        ServerAddress(), token, CloudAccounts::Get().UserId());
        return std::system(check.c_str()) == 0;
    };
    const std::string token = ask();
    EXPECT_TRUE(isGood(token));
    EXPECT_FALSE(isGood(token.substr(0, token.size() - 4) + "AAAA"));
    Ask("POST", "/functions/token", json::object());
    EXPECT_GE(lastStatus, 400) << "nobody gets one without an account";
}

TEST_F(CloudTest, NobodyGetsAtAnotherPlayerOrHoldsUpTheServer) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const std::string other(28, 'a'), name = fmt::format("{}@device.invalid", user);
    const std::string id = user.substr(1) + "0";
    const json::object joined = Ask("POST", "/users", {{"objectId", id}, {"username", name}, {"password", "Zanzibar"}});
    const std::string token(joined.at("sessionToken").as_string());
    const json::object own{{"username", name}, {"password", "Zanzibar"}};
    json::object longLogin = own, removals, leases;
    longLogin["more"] = json::string(1'000'000, 'x');
    for (int i = 0; i < 2000; ++i) {
        removals[fmt::format("data.{:x}", i + 0xa000)] = {{"__op", "Delete"}};
        leases[fmt::format("payment{}", i)] = "phone";
    }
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
        {"POST", "/files/a.txt", {{"a", 1}}},
        {"PUT", "/classes/Player/" + id, {{"objectId", other}}},
        {"PUT", "/classes/Player/" + id, {{"leases", leases}}},
        {"PUT", "/classes/Player/" + id, removals},
        {"POST", "/roles", {{"name", id}, {"ACL", {{"*", {{"read", true}}}}}}},
        {"GET", "/roles?where=%7B%22name%22%3A%7B%22%24regex%22%3A%22a%22%7D%7D", nullptr},
        {"POST", "/installations", {{"deviceType", "ios"}, {"installationId", id}, {"new" + id, "x"}}},
        {"GET", "/sessions", nullptr},
        {"POST", "/login", longLogin},
        // The limits on sign-ins know one address.
        {"POST", "/batch", {{"requests", {{{"method", "POST"}, {"path", "/parse/login"}, {"body", own}}}}}},
        {"POST", "/login?x", own},
        {"GET", "/login?username=" + name + "&password=Zanzibar", nullptr},
        {"GET", "/verifyPassword?username=" + name + "&password=Zanzibar", nullptr},
        {"POST", "/functions/%74oken", json::object()},
    };
    for (const auto& [method, path, body] : attempts)
        for (const std::string& as : {token, std::string()}) {
            Ask(method, path, body, as);
            EXPECT_GE(lastStatus, 400) << method << " " << path << (as.empty() ? " as nobody" : " as another");
        }
    Ask("GET", "/classes/Player/" + id, nullptr, token);
    EXPECT_EQ(lastStatus, 200) << "one's own";
    HttpRequest named{.url = ServerAddress() + "/classes/Player/" + id, .method = "PUT"};
    named.headers = {{"Content-Type", "application/json"}};
    named.body = ToJson(json::object{{"_ApplicationId", "quenvel"}, {"_SessionToken", token}});
    EXPECT_GE(Await(Http::Get().Send(std::move(named))).status, 400) << "who asks has a short name, in a header";
}

}  // namespace
}  // namespace Quenvel
