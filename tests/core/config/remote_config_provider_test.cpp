#include "core/config/remote_config_provider.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "core/events/events_manager.h"
#include "engine/storage/device_settings.h"
#include "engine/storage/files.h"
#include "source_folder.h"
#include "tests/helpers/test_game.h"

namespace Quenvel {
namespace {

class RemoteConfigProviderTest : public testing::Test {
  protected:
    void PlayAs(Audience player) {
        config.audience = [player] { return player; };
    }

    FrameLoop loop;
    Game game{QUENVEL_SOURCE_DIR "/content"};
    RemoteConfigProvider& config = RemoteConfigProvider::Get();
};

const Audience organic;
const Audience listed{.isListedAddress = true};
Audience Marketing(std::string source, std::string campaign, std::string creative) {
    return {.isMarketing = true, .mediaSource = source, .campaign = campaign, .creative = creative};
}

TEST_F(RemoteConfigProviderTest, ValueDependsOnTheAudience) {
    const std::string targeted = R"({"complex_config_data": {"ip": 1, "organic": 2, "marketing": 3, "default": 4,
        "marketing_filter": {"net": {"spring": {"cr_1": 10, "default": 11}, "default": {"cr_1": 12}},
                             "default": {"summer": {"cr_2": 13}, "default": {"cr_9": 14}}}}})";
    const std::string table = R"({"organic": {"organic": 20}, "net": {"spring": 21, "default": 22},
        "default": {"default": 23}, "all": {"summer": 24, "all": 25}, "listed_ip_2": {"listed_ip_2": 26}})";
    const struct {
        std::string text;
        Audience player;
        std::optional<int> value;
    } cases[] = {
        {"7", organic, 7},
        {"0", organic, 0},
        {"", organic, 30},           // the default
        {"no number", organic, 30},  // unreadable
        {targeted, organic, 2},
        {targeted, listed, 1},
        {R"({"complex_config_data": {"organic": 2,}})", organic, 2},  // a comma too many
        {targeted, Marketing("net", "spring", "cr_1"), 10},
        {targeted, Marketing("net", "spring", "other"), 11},
        {targeted, Marketing("net", "other", "cr_1"), 12},
        {targeted, Marketing("net", "other", "cr_9"), 14},  // falls back to the default media source
        {targeted, Marketing("other", "summer", "cr_2"), 13},
        {targeted, Marketing("other", "summer", "cr_9"), 14},  // falls back to the default campaign first
        {targeted, Marketing("", "", ""), 3},
        {R"({"complex_config_data": {"organic": null, "default": 4}})", organic, 4},
        {R"({"complex_config_data": {"marketing": 3}})", organic, 30},
        {table, organic, 20},
        {table, Marketing("net", "spring", ""), 21},
        {table, Marketing("net", "winter", ""), 22},
        {table, Marketing("other", "", ""), 23},
        {table, listed, 26},
        {R"({"net": {"spring": "x"}, "all": {"summer": 24, "all": 25}})", Marketing("net", "spring", ""), 25},
        {R"({"net": {"spring": 21}, "all": {"summer": 24, "all": 25}})", Marketing("other", "", ""), 30},
    };
    for (const auto& [text, player, value] : cases) {
        config.Override(keys::StartingDiamonds, text);
        PlayAs(player);
        EXPECT_EQ(RemoteConfigProvider::Get<int>(keys::StartingDiamonds), value)
            << text << " for " << player.mediaSource << "/" << player.campaign << "/" << player.creative;
    }
}

TEST_F(RemoteConfigProviderTest, DefaultReplacesAValueWithAnInvalidEntry) {
    const std::map<std::string, float> usual = RemoteConfigProvider::GetPriceForSegmentation();
    const std::string prices = R"({"new": 1.5, "broken": "x"})";
    for (const std::string& text : {prices, R"({"complex_config_data": {"organic": )" + prices + "}}"}) {
        config.Override(keys::PriceForSegmentation, text);
        EXPECT_EQ(RemoteConfigProvider::GetPriceForSegmentation(), usual) << text;
    }
}

TEST_F(RemoteConfigProviderTest, OnlyTheText1SwitchesAKeyOn) {
    const struct {
        std::string text;
        bool isOn;
    } cases[] = {
        {"1", true},
        {"0", false},
        {"", true},  // the default
        {"11", false},
        {"true", false},
        {R"({"complex_config_data": {"organic": "1"}})", true},
        {R"({"complex_config_data": {"organic": 1}})", true},
        {R"( {"complex_config_data": {"organic": 1}})", true},
        {R"({"complex_config_data": {"organic": "0", "default": "1"}})", false},
        {R"({"complex_config_data": {"marketing": "1"}})", false},
        {R"({"organic": {"organic": "1"}})", true},
    };
    for (const auto& [text, isOn] : cases) {
        config.Override(keys::MusicEnabled, text);
        EXPECT_EQ(RemoteConfigProvider::IsEnabled(keys::MusicEnabled), isOn) << text;
    }
}

TEST_F(RemoteConfigProviderTest, TextForOtherAudiencesFallsBackToTheDefault) {
    const auto text = [] { return RemoteConfigProvider::Get<std::string>(keys::BookBundlesData); };
    const std::optional<std::string> usual = text();
    EXPECT_NE(usual, std::nullopt);
    for (const auto& [value, expected] :
         std::map<std::string, std::optional<std::string>>{{"v2", "v2"},
                                                           {R"({"complex_config_data": {"organic": "v3"}})", "v3"},
                                                           {R"({"complex_config_data": {"organic": 2.5}})", "2.5"},
                                                           {R"({"complex_config_data": {"marketing": "v3"}})", usual},
                                                           {R"({"net": {"spring": "v3"}})", usual}}) {
        config.Override(keys::BookBundlesData, value);
        EXPECT_EQ(text(), expected) << value;
    }
}

TEST_F(RemoteConfigProviderTest, PlainValueOverridesADefaultWithAudiences) {
    EXPECT_TRUE(RemoteConfigProvider::IsEnabled(keys::EnableAbTest1));
    config.Override(keys::EnableAbTest1, "0");
    EXPECT_FALSE(RemoteConfigProvider::IsEnabled(keys::EnableAbTest1));
}

// Without a players' server, a file contains the service's values. An unreadable one stands for a missing network.
TEST(RemoteValues, StayTheSameUntilTheGameEnds) {
    const struct {
        const char* name;
        const char* fetched;  // nullptr: the service has no values
        bool isDamaged;       // the copy on the device
        const char* late;     // fetched after the start
        int diamonds;
    } starts[] = {
        {"first start, offline", "", false, R"({"StartingDiamonds": 41})", 30},
        {"offline, after values that arrived late", "", false, nullptr, 41},
        {"fresh in time", R"({"StartingDiamonds": 42})", false, R"({"StartingDiamonds": "43"})", 42},
        {"offline with a damaged copy", "", true, nullptr, 30},
        {"fresh with a damaged copy", R"({"StartingDiamonds": 44})", true, nullptr, 44},
        {"offline again", "", false, nullptr, 44},
        {"without any values", nullptr, false, nullptr, 30},
    };
    TestGame game;
    const std::filesystem::path service = game.folder / "cloud/remote_values.json";
    const auto diamonds = [] { return RemoteConfigProvider::Get<int>(keys::StartingDiamonds); };
    for (const auto& [name, fetched, isDamaged, late, expected] : starts) {
        if (isDamaged) DeviceSettings::Get().Set("RemoteValues", R"({"StartingDiamonds": "4)");
        game.Restart([&] {
            std::filesystem::remove(service);
            if (fetched) WriteFile(service, *fetched ? fetched : "unreadable");
        });
        game.Start();
        EXPECT_EQ(diamonds(), expected) << name;
        if (!late) continue;
        WriteFile(service, late);
        const Task<> fetching = RemoteConfigProvider::Fetch();
        game.RunFor(1);
        EXPECT_TRUE(fetching.IsDone());
        EXPECT_EQ(diamonds(), expected) << name;
    }
}

TEST(RemoteValues, ArePublishedAsTheyApply) {
    TestGame game;
    std::map<std::string, std::string> published;
    EventsManager::Get().Subscribe<RemoteValueLoadedEvent>(
        nullptr, [&published](const RemoteValueLoadedEvent& loaded) { published.emplace(loaded.name, loaded.value); });
    RemoteConfigProvider& config = RemoteConfigProvider::Get();
    config.testerValue = [](std::string_view name) { return name == "HardOnboardingBook" ? "two_letters" : ""; };
    WriteFile(game.folder / "cloud/remote_values.json",
              R"({"HardOnboardingBook": "rainy_street", "StartingDiamonds": 50, "EnableChats": " 1\n",
                  "MusicEnabled": null, "RemoveContentData": ["a", 2]})");
    game.Start();
    EXPECT_EQ(published["HardOnboardingBook"], "two_letters");
    EXPECT_EQ(published["StartingDiamonds"], "50");
    EXPECT_EQ(published["EnableChats"], "1");
    EXPECT_EQ(published["MusicEnabled"], "1");
    EXPECT_EQ(published["RemoveContentData"], R"(["a",2])");
    EXPECT_THAT(published["PriceForSegmentation"], testing::HasSubstr(R"("quenvel.hearts.1d":0.99)"));
    EXPECT_EQ(published.size(), config.Keys().size());
}

TEST_F(RemoteConfigProviderTest, CampaignNameEndsWithTheBookId) {
    const std::vector<std::string> books = {"street", "rainy_street"};
    PlayAs(Marketing("net", "spring_bookid_rainy_street", ""));
    EXPECT_EQ(config.GetCampaignBookId(books), "rainy_street");
    PlayAs(Marketing("net", "spring_bookid_rainy_street_2", ""));
    EXPECT_EQ(config.GetCampaignBookId(books), "");
}

TEST(RemoteConfigWithoutDefaults, IsOff) {
    EXPECT_FALSE(RemoteConfigProvider::IsEnabled(keys::MusicEnabled));
    FrameLoop loop;
    Game game("/nowhere");
    EXPECT_FALSE(RemoteConfigProvider::IsEnabled(keys::MusicEnabled));
    EXPECT_EQ(RemoteConfigProvider::Get<int>(keys::StartingDiamonds), std::nullopt);
}

// A misspelt key in the file or a key without a default would silently be off.
TEST_F(RemoteConfigProviderTest, EachDeclaredKeyHasADefault) {
    const std::string header = *ReadFile(QUENVEL_SOURCE_DIR "/src/core/config/remote_keys.h");
    constexpr std::string_view declaration = "\nKEY(";
    std::set<std::string> declared;
    for (std::size_t at = header.find(declaration); at != std::string::npos; at = header.find(declaration, at + 1))
        declared.insert(header.substr(at + declaration.size(), header.find(')', at) - at - declaration.size()));
    std::set<std::string> known;
    for (const RemoteKey key : config.Keys()) known.emplace(key.name);
    std::vector<std::string> onlyInOneFile;
    std::ranges::set_symmetric_difference(declared, known, std::back_inserter(onlyInOneFile));
    EXPECT_GT(declared.size(), 100u);
    EXPECT_THAT(onlyInOneFile, testing::IsEmpty()) << "Compare remote_keys.h with remote_defaults.json";
}

}  // namespace
}  // namespace Quenvel
