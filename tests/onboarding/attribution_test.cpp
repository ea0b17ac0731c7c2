#include "onboarding/attribution/attribution.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "core/time/game_time_service.h"
#include "engine/net/json_lines.h"
#include "engine/storage/files.h"
#include "library/menu/books_menu_window.h"
#include "onboarding/attribution/push_api_service.h"
#include "platform/attribution_client.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

json::object Properties() { return ProductAnalytics::UserProperties(); }

class AttributionTest : public testing::Test {
  protected:
    TestGame game{0.1f};

    void Write(const char* file, const std::string& text) { std::ofstream(game->folders.cloud / file) << text; }
    // Starts a new game with these responses of the attribution service and of our own server.
    void StartWith(const std::string& client, const std::string& server) {
        game.Restart([this] { std::filesystem::remove_all(game.folder); });
        if (!client.empty()) Write("conversion_data.json", client);
        if (!server.empty()) Write("push_api.json", server);
        game.Start();
        game.RunFor(1);
    }
    static AttributionFromPushApiUserData& Record() { return UserData::Get().retentionData.attributionFromPushApiData; }
    std::size_t RequestCount() { return ReadJsonLines(game->folders.cloud / "outbox/push_api.jsonl").size(); }
};

TEST_F(AttributionTest, MarketingPlayersAreRecognized) {
    const auto fromServer = [](const std::string& data) {
        return ToJson(json::value{json::object{{"attribution_id", "a"}, {"data", data}}});
    };
    const struct {
        std::string client, server;
        bool isMarketing, isReceived;
    } cases[] = {
        {"", "", false, false},
        {R"({"af_status": "Organic"})", "", false, false},
        {R"({"af_status": "Non-organic", "campaign": "spring"})", "", true, false},
        {R"({"af_status": "non-organic"})", "", false, false},
        {R"({"af_status": "Organic"})", fromServer(R"({"media_source": "paper", "campaign": "autumn"})"), true, true},
        {"", fromServer(R"({"media_source": "organic"})"), false, true},
        {"", "[]", false, false},
        {"", "no JSON", false, false},
        {"", fromServer("[1]"), false, false},
    };
    for (const auto& [client, server, isMarketing, isReceived] : cases) {
        SCOPED_TRACE(client + " " + server);
        StartWith(client, server);
        EXPECT_EQ(*UserData::Get().premiumData.isMarketing, isMarketing);
        EXPECT_EQ(*Record().dataFromPushApiReceived, isReceived);
        EXPECT_FALSE(LocalSettings::ThisRun().isAttributionInFlight);
        const std::string campaign = client.find("spring") != std::string::npos   ? "spring"
                                     : server.find("autumn") != std::string::npos ? "autumn"
                                                                                  : "";
        EXPECT_EQ(LocalSettings::CampaignName(), campaign);
    }
}

TEST_F(AttributionTest, OwnPropertiesAreKeptAndPersonalDataIsNotReported) {
    StartWith(R"({"af_status": "Organic", "campaign": "spring", "af_ip": "192.0.2.1", "is_first_launch": true,
                  "deep_link_value": "data?diamonds_now=999&diamonds_now=5&hero_name=Ann&colour=red&broken"})",
              "");
    const json::object properties = Properties();
    EXPECT_EQ(properties.at("campaign_st"), "spring");
    EXPECT_EQ(properties.at("client_is_first_launch"), "true");
    EXPECT_EQ(properties.at("colour"), "red");
    EXPECT_EQ(properties.at("deep_link_value"), "data?diamonds_now=999&diamonds_now=5&");
    EXPECT_EQ(properties.at("client_deep_link_value"), properties.at("deep_link_value"));
    EXPECT_FALSE(properties.contains("client_af_ip") || properties.contains("hero_name"));
    ProductAnalytics::Get().Set("diamonds_now", 30);
    Attribution::Get().Apply({{"deep_link_value", "diamonds_now=999"}}, Attribution::Source::Client);
    game.RunFor(0.2);
    EXPECT_EQ(Properties().at("diamonds_now"), 30);
}

TEST_F(AttributionTest, OwnServerIsAskedForAnHourAtMost) {
    StartWith("", "[]");
    PushAPIConversionDataService& service = PushAPIConversionDataService::Get();
    const std::size_t before = RequestCount();
    service.UpdateConversionData();
    service.UpdateConversionData();  // must not send a second request
    game.RunFor(0.5);
    EXPECT_EQ(RequestCount(), before + 1);
    Record().dataFromPushApiFirstReceivedDate.Set(GameTimeService::Now().PlusSeconds(-3601));
    service.UpdateConversionData();
    game.RunFor(0.5);
    EXPECT_EQ(RequestCount(), before + 1);
}

TEST(AttributionKeysTest, KnownKeysAreConvertedToTexts) {
    const json::object data{{"campaign", "a"},  {"Campaign", "b"}, {"is_first_launch", true},
                            {"af_ad", nullptr}, {"af_sub1", ""},   {"unknown", "c"}};
    EXPECT_THAT(FilterKnownKeys(data), testing::ElementsAre(std::pair("af_sub1", ""), std::pair("campaign", "a"),
                                                            std::pair("is_first_launch", "true")));
}

TEST_F(AttributionTest, NamesInLinksAreNotReported) {
    StartWith(R"({"af_status": "Non-organic", "campaign": "spring",
                  "http_referrer": "https://example.org/story?book_name=rainy_street&hero_name=Annabella",
                  "original_url_ad": "https%3A%2F%2Fexample.org%2F%3Fhero_name%3DAnnabella",
                  "deep_link_value": "data?from=https%3A%2F%2Fexample.org%2F%3Fhero_name%3DAnnabella"})",
              "");
    const json::object properties = Properties();
    EXPECT_EQ(properties.at("client_http_referrer"), "https://example.org/story");
    EXPECT_THAT(ToJson(properties), testing::Not(testing::HasSubstr("Annabella")));
}

TEST_F(AttributionTest, LinkCannotChangeTheIdOfTheInstallation) {
    game.Start();
    const auto attributes = [this] { return ReadFile(game->folders.cloud / "memberships.json").value_or(""); };
    for (const std::string field : {"af_dp", "deep_link_value"}) {
        AttributionClient::Get().AppOpened.Raise({{field, "s_attributionId=another&link=from_" + field}});
        ASSERT_TRUE(game.RunUntil([&] { return attributes().find("from_" + field) != std::string::npos; }, 5)) << field;
        EXPECT_THAT(attributes(), testing::Not(testing::HasSubstr("another")));
    }
}

// The player may be returning to a chapter, or may already have opened a page.
TEST_F(AttributionTest, LateResponseAddsBooksWithoutClosingTheLibrary) {
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    const Ref library(WindowsManager::GetOpenWindow<BooksMenuWindow>());
    Attribution::Get().Apply({{"media_source", "paper"}}, Attribution::Source::PushApi);
    game.RunFor(2);
    EXPECT_TRUE(library);
    EXPECT_THAT(game.Texts(), testing::Contains("Weather Permitting"));
}

}  // namespace
}  // namespace Quenvel
