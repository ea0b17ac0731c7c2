#include <gtest/gtest.h>

#include "content/file_image_utils.h"
#include "core/game_config.h"
#include "core/network/connectivity_service.h"
#include "core/network/internet_checker.h"
#include "core/network/request_error.h"
#include "engine/storage/files.h"
#include "tests/helpers/test_game.h"

namespace Quenvel {
namespace {

class NetworkTest : public testing::Test {
  protected:
    TestGame game;
    int requests = 0;

    NetworkTest() {
        WriteFile(game->folders.config / "endpoints.json", R"({
            "addressLookup": "local://place/json", "plainAddress": "local://place/text",
            "onlineCheck": "local://online/check", "emailSubscription": "local://newsletter/join",
            "listedPrefixes": ["192.0.2.", "203.0.113."]})");
    }
    void RespondAt(const std::string& host, HttpResponse response) {
        game->engine.http.AddLocalHost(host, [this, response](const HttpRequest& request) {
            ++requests;
            received = request;
            return response;
        });
    }
    template <class T>
    T Await(Task<T> task) {
        EXPECT_TRUE(game.RunUntil([&] { return task.IsDone(); }));
        return task.Take();
    }
    HttpRequest received;
};

TEST_F(NetworkTest, AddressIsLookedUpOnce) {
    RespondAt("place", {.status = 200, .body = R"({"ip": "192.0.2.7", "country": "IN", "region": "Goa", "org": 1})"});
    EXPECT_EQ(ConnectivityService::GetCountry(), "");
    game.RunFor(0.1);
    EXPECT_EQ(ConnectivityService::GetCountry(), "IN");
    EXPECT_EQ(ConnectivityService::GetRegion(), "Goa");
    EXPECT_TRUE(ConnectivityService::IsListedIpPrefix());
    EXPECT_TRUE(ConnectivityService::IsSubscriptionRestrictedCountry());
    EXPECT_EQ(requests, 1);
    ConnectivityService::Get().testerAddress = [] { return IpResponseJson{.ip = "203.0.114.1"}; };
    EXPECT_FALSE(ConnectivityService::IsListedIpPrefix());
    EXPECT_FALSE(ConnectivityService::IsSubscriptionRestrictedCountry());
}

TEST_F(NetworkTest, CountryIsKnownEvenIfTheLookupReturnsNoAddress) {
    game->engine.http.AddLocalHost("place", [](const HttpRequest& request) -> HttpResponse {
        return {.status = 200, .body = request.url.ends_with("text") ? "192.0.2.7\n" : R"({"country": "IN"})"};
    });
    ConnectivityService::LoadAddressInfo();
    game.RunFor(0.1);
    EXPECT_EQ(ConnectivityService::GetCountry(), "IN");
    EXPECT_EQ(ConnectivityService::GetIp(), "192.0.2.7");
}

TEST_F(NetworkTest, OnlyAChangeOfTheConnectionIsReported) {
    Scene scene;
    std::string reported;
    InternetChecker& checker = scene.Root().AddChild("checker").Add<InternetChecker>();
    checker.StatusChanged.Connect([&reported](bool isOnline) { reported += isOnline ? "online " : "offline "; });
    for (const int status : {500, 204, 204, 200, 500, 204}) {
        RespondAt("online", {.status = status});
        game.RunFor(checker.checkPeriod + 0.1);
    }
    EXPECT_EQ(reported, "online offline online ");
}

TEST_F(NetworkTest, NewsletterSubscriptionNeedsAToken) {
    const std::string player = R"("ann"@example.org)";
    EXPECT_FALSE(Await(ConnectivityService::SubscribeEmail(player)));
    ConnectivityService::Get().freshToken = []() -> Task<std::string> { co_return "secret"; };
    const struct {
        HttpResponse response;
        bool joined;
    } cases[] = {{{.status = 200, .body = R"({"state": "already_subscribed"})"}, true},
                 {{.status = 200, .body = R"({"state": "unsubscribed"})"}, false},
                 {{.status = 500, .body = R"({"state": "subscribed"})"}, false}};
    for (const auto& [response, joined] : cases) {
        RespondAt("newsletter", response);
        EXPECT_EQ(Await(ConnectivityService::SubscribeEmail(player)), joined) << response.body;
    }
    EXPECT_EQ(ParseJson(received.body).at("email").as_string(), player);
    ConnectivityService::Get().freshToken = []() -> Task<std::string> { throw std::runtime_error("no"); };
    EXPECT_FALSE(Await(ConnectivityService::SubscribeEmail(player)));
}

TEST_F(NetworkTest, DownloadsAreKeptAndNeverLeaveTheirFolder) {
    using namespace FileImageUtils;
    RespondAt("peer", {.status = 404});
    EXPECT_FALSE(Await(LoadImageToPrefs("local://peer/a", "Chats/ann", "photo.png")));
    EXPECT_FALSE(Await(ReadText("Chats/ann", "photo.png")));
    RespondAt("peer", {.status = 200, .body = "no picture"});
    EXPECT_FALSE(Await(LoadImageToPrefs("local://peer/a", "Chats/ann", "photo.png")));
    const std::string picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>)";
    RespondAt("peer", {.status = 200, .body = picture});
    requests = 0;
    Task<bool> one = LoadImageToPrefs("local://peer/a", "Chats/ann", "photo.png");
    Task<bool> two = LoadImageToPrefs("local://peer/a", "Chats/ann", "photo.png");
    EXPECT_TRUE(Await(std::move(one)) && Await(std::move(two)));
    EXPECT_TRUE(Await(LoadImageToPrefs("local://peer/a", "Chats/ann", "photo.png")));
    EXPECT_EQ(requests, 1);
    EXPECT_EQ(Await(ReadText("Chats/ann", "photo.png")), picture);

    EXPECT_TRUE(Await(DownloadTextToFileAsync("local://peer/a", "Chats", "ann.json")));
    RespondAt("peer", {.status = 500});
    EXPECT_FALSE(Await(DownloadTextToFileAsync("local://peer/a", "Chats", "ann.json")));
    EXPECT_EQ(Await(ReadText("Chats", "ann.json")), picture);

    RespondAt("peer", {.status = 200, .body = picture});
    for (const auto& [root, name] : {std::pair("..", "settings.db"), {"Chats", "../../x"}, {"", "x"}, {"/tmp", "x"}})
        EXPECT_FALSE(Await(LoadImageToPrefs("local://peer/a", root, name))) << root << "/" << name;
}

TEST_F(NetworkTest, ServerErrorsAreReadable) {
    const struct {
        HttpResponse response;
        const char* text;
    } cases[] = {
        {{.status = 404, .body = "<html>", .error = "Not Found"}, "Request error code 404. Not Found. Status: -3"},
        {{.status = 400, .body = R"({"code": 7, "status": 2, "title": "No"})"}, "Request error code 7. No. Status: 2"},
        {{.failure = HttpResponse::Failure::Connect, .error = "Gone"}, "Request error code 0. Gone. Status: -2"},
        {{.status = 200, .body = "{}"}, "Request error code 200. . Status: -4"},
    };
    for (const auto& [response, text] : cases) EXPECT_EQ(WebExtensions::GetRequestError(response).ToString(), text);
}

// Runs this test again with a network of its own, which it can take away.
TEST(LostNetwork, IsNoticedIfTheContentIsElsewhere) {
    const auto run = [](const char* command) { return std::system(command) == 0; };
    if (!std::getenv("HAS_OWN_NETWORK")) {
        if (!run("unshare -rn ip link add wifi type veth peer router")) GTEST_SKIP() << "not permitted here";
        EXPECT_TRUE(
            run("HAS_OWN_NETWORK=1 GTEST_TOTAL_SHARDS=1 GTEST_SHARD_INDEX=0 unshare -rn "
                "\"$(readlink /proc/$PPID/exe)\" --gtest_filter='LostNetwork.*'"));
        return;
    }
    ASSERT_TRUE(
        run("ip link add wifi type veth peer router && ip address add 192.0.2.7/24 dev wifi && ip link set router up"));
    const struct {
        const char* contentServer;
        bool isElsewhere;
    } cases[] = {{"", false}, {"http://localhost", false}, {"http://[::1]:1", false}, {"http://198.51.100.7", true}};
    TestGame::cloud = "http://198.51.100.7/parse";
    for (const auto& [contentServer, isElsewhere] : cases) {
        SCOPED_TRACE(contentServer);
        TestGame game{0.2f};
        WriteFile(game->folders.config / "storage.json", fmt::format(R"({{"contentServer": "{}"}})", contentServer));
        game->Start();
        for (int time = 0; time < 2; ++time) {
            ASSERT_TRUE(run("ip link set wifi up"));
            game.RunFor(1.5);
            EXPECT_TRUE(ConnectivityService::HasInternet());
            ASSERT_TRUE(run("ip link set wifi down"));
            game.RunFor(1.5);
            EXPECT_EQ(ConnectivityService::HasInternet(), !isElsewhere);
        }
    }
}

}  // namespace
}  // namespace Quenvel
