#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "analytics/screen_path.h"
#include "app/game/startup/first_screen.h"
#include "app/game/startup/starter.h"
#include "app/game/startup/startup_hooks.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "engine/current.h"
#include "engine/storage/database.h"
#include "engine/storage/files.h"
#include "tests/helpers/test_game.h"
#include "userdata/local_settings.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

enum class Fault { None, Refuses, Throws, Hangs };
Fault fault = Fault::None;

// The last service of the list. It fails in the way that a test chooses.
class FaultyService : public GameService, public Current<FaultyService> {
    Task<bool> Start() override {
        co_await Until([] { return fault != Fault::Hangs; });
        if (fault == Fault::Throws) throw std::runtime_error("no");
        co_return fault == Fault::None;
    }
};

const std::vector<ServiceRow>& ListWithFault() {
    static const std::vector<ServiceRow> list = [] {
        std::vector<ServiceRow> rows = ServiceList();
        rows.push_back({[]() -> GameService& { return GameServices::Add<FaultyService>(); }});
        return rows;
    }();
    return list;
}

class StartupTest : public testing::Test {
  protected:
    TestGame game;
    std::string shown;  // what the player saw, in order
    std::function<void()> confirm;

    void SetUp() override { Watch(); }
    void Watch() {
        shown.clear();
        const auto note = [this](std::string name) {
            return [this, name](std::function<void()> done) {
                shown += name + " ";
                confirm = std::move(done);
            };
        };
        StartupHooks& hooks = StartupHooks::Get();
        hooks.showFailure = note("failure");
        hooks.showUpdateNotice = [this] { shown += "update "; };
        hooks.startOnboarding = [this] { shown += "onboarding "; };
        ConnectivityService::Get().openNetworkError =
            [show = note("network")](std::function<void()> done, const std::string&) { show(std::move(done)); };
    }
    static bool IsDone() { return GameManager::Get().StartupCompleted; }
};

TEST_F(StartupTest, EveryFailureIsShownAndCanBeRetried) {
    using Change = std::function<void(GameProcess&)>;
    const struct {
        std::string name, expected;
        Change causeFailure, repair;
    } cases[] = {
        {"all well", "", {}, {}},
        {"no network", "network ", [](GameProcess& p) { p.engine.http.SetReachable(false); },
         [](GameProcess& p) { p.engine.http.SetReachable(true); }},
        {"cloud refuses", "failure ",
         [](GameProcess& p) { p.platform.accounts.forced = CloudAccounts::Outcome::Unavailable; },
         [](GameProcess& p) { p.platform.accounts.forced.reset(); }},
        {"a service refuses", "failure ", [](GameProcess&) { fault = Fault::Refuses; },
         [](GameProcess&) { fault = Fault::None; }},
        {"a service throws", "failure ", [](GameProcess&) { fault = Fault::Throws; },
         [](GameProcess&) { fault = Fault::None; }},
    };
    for (const auto& [name, expected, causeFailure, repair] : cases) {
        SCOPED_TRACE(name);
        game.Reinstall();
        Watch();
        if (causeFailure) causeFailure(*game.operator->());
        Starter starter(ListWithFault());
        starter.Start();
        game.RunFor(2);
        EXPECT_EQ(shown, repair ? expected : "onboarding ");
        if (confirm) {
            std::exchange(confirm, {})();  // the retry fails, too
            game.RunFor(2);
            EXPECT_EQ(shown, expected + expected);
            repair(*game.operator->());
            std::exchange(confirm, {})();
            game.RunFor(2);
        }
        EXPECT_EQ(shown, expected + expected + "onboarding ");
        EXPECT_EQ(GameServices::All().size(), ListWithFault().size());
        for (const GameService* const service : GameServices::All()) EXPECT_TRUE(service->HasStarted());
        for (const std::string& error : game.Errors())
            EXPECT_EQ(error.find("second service"), std::string::npos) << "a retry must not create services again";
    }
}

TEST_F(StartupTest, HangingServiceIsReportedByName) {
    struct Listener : Owner {
        std::string late;
        void OnLate(const ServicesInitTimeoutEvent& event) { late += event.services; }
    } listener;
    EventsManager::Get().Subscribe<ServicesInitTimeoutEvent>(&listener, &Listener::OnLate);
    fault = Fault::Hangs;
    Starter starter(ListWithFault());
    starter.Start();
    game.RunFor(29);
    EXPECT_EQ(listener.late, "");
    game.RunFor(40);
    EXPECT_EQ(listener.late, "FaultyService");
    fault = Fault::None;
    game.RunFor(1);
    EXPECT_EQ(shown, "onboarding ");
}

TEST(StartWithTerms, EventsAreSentBeforeThePlayerAgrees) {
    TestGame game{0.25f};
    game.SetRemoteValue("EnableStartupTermsOfUseWindow", "1");
    game->Start();
    game.RunFor(10);
    EXPECT_TRUE(game.Find("continueButton"));
    EXPECT_THAT(game.EventNames(), testing::Contains("first_attribution"));
}

TEST_F(StartupTest, MeasurementsBeforeTheNetworkReturnsAreReported) {
    game->engine.http.SetReachable(false);
    game->Start();
    game.RunFor(2);
    EXPECT_EQ(shown, "network ");
    EXPECT_EQ(GetScreenPath(), "ForYou/SplashWindow");
    game->engine.http.SetReachable(true);
    std::exchange(confirm, {})();
    game.RunFor(10);
    const std::string reports = ReadFile(game.folder / "cloud/outbox/cloud_analytics.jsonl").value_or("");
    EXPECT_THAT(reports, testing::HasSubstr("[\"measure\",\"caches\"]"));
    EXPECT_THAT(reports, testing::HasSubstr("[\"measure\",\"SplashWindow\"]"));
}

TEST_F(StartupTest, VersionsAreComparedByNumber) {
    const struct {
        const char *version, *minimum;
        bool supported;
    } cases[] = {{"2.10", "2.9", true},   {"3.0", "3.0.1", false}, {"2.1", "2.1.0", false},
                 {"2.1.0", "2.1", true},  {"1.0.0", "", true},     {"1.0.0", "soon", true},
                 {"1.0.0", "1.-5", true}, {"1.0.0", "1.0", true},  {"1.0.0", "1.0.0.0.1", true}};
    for (const auto& [version, minimum, supported] : cases)
        EXPECT_EQ(IsBuildSupported(version, minimum), supported) << version << " " << minimum;
}

TEST_F(StartupTest, CampaignDecidesTheFirstScreen) {
    const struct {
        const char *campaign, *screen;
    } cases[] = {
        {"", "onboarding "},
        {"spring", "onboarding "},
        {"spring_bookid_night_train", "book:night_train "},
        {"spring_bookid_unknown", "onboarding "},
    };
    for (const auto& [campaign, screen] : cases) {
        game.Reinstall();
        std::filesystem::remove_all(game.folder);
        game.Restart();
        Watch();
        StartupHooks::Get().openBook = [this](const std::string& id) { shown += "book:" + id + " "; };
        LocalSettings::ThisRun().campaignName = campaign;
        game->Start();
        game.RunFor(2);
        EXPECT_EQ(shown, screen) << campaign;
    }
    // After the onboarding, players always start in the menu.
    UserData::Get().onboardingData.passed.Set(true);
    game.Restart();
    Watch();
    LocalSettings::ThisRun().campaignName = "spring_bookid_night_train";
    game.Start();
    EXPECT_EQ(shown, "");
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
}

// The splash window stays until the pictures of the first screen are loaded.
TEST(StartOfANewPlayer, LeadsFromTheSplashWindowToAFinishedScreen) {
    for (const char* const campaign : {"", "spring_bookid_night_train"}) {
        TestGame game(0.25f, TestGame::Player::New);
        const auto drawn = [&game] { return game->engine.screen.ReadPixels().pixels; };
        LocalSettings::ThisRun().campaignName = campaign;
        game->Start();
        auto splash = drawn();
        ASSERT_TRUE(game.RunUntil([&] {
            if (GameManager::Get().StartupCompleted) return true;
            splash = drawn();
            return false;
        }));
        game.RunFor(0.01);
        EXPECT_TRUE(drawn() == splash) << campaign;
        game.RunFor(1);
        EXPECT_FALSE(drawn() == splash) << campaign;
    }
}

TEST(StartAfterDamage, TellsWhatWasLostAndOpensTheLibrary) {
    TestGame game;
    game.Start();
    game.RunFor(1);
    // The file is damaged while the game is closed.
    const auto isDone = [] { return GameManager::Get().StartupCompleted; };
    const auto restartWith = [&game](const std::function<void(const std::filesystem::path&)>& damage) {
        const std::filesystem::path tree = game->folders.cloud / "tree.db";
        game.Restart([&] { damage(tree); });
        game->Start();
        EXPECT_TRUE(game.RunUntil([&game] { return game.Find("okayButton") != nullptr; }));
        game.RunFor(0.5);
    };
    restartWith([](const auto& tree) { std::fstream(tree, std::ios::in | std::ios::out) << std::string(100, 'x'); });
    EXPECT_THAT(game.Texts(), testing::Contains("Your progress was damaged"));
    game.Picture("progress_damaged");
    game.Tap("okayButton");
    EXPECT_TRUE(game.RunUntil(isDone));

    restartWith([](const auto& tree) { std::filesystem::remove(tree); });
    EXPECT_THAT(game.Texts(), testing::Contains("Your progress is gone"));
    game.Picture("progress_lost");
    game.Tap("okayButton");
    EXPECT_TRUE(game.RunUntil(isDone));
}

TEST(SavingProgress, TellsThePlayerIfItFails) {
    TestGame game(0.2f);
    game.Start();
    Database(game.folder / "cloud/tree.db").Run("ALTER TABLE node RENAME TO away");
    UserData::Get().onboardingData.passed.Set(true);
    game.RunFor(10);
    EXPECT_THAT(game.Texts(), testing::Contains("Your progress can’t be saved"));
}

TEST(ClosingTheGame, IsPossibleWhileASceneLoads) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil(ScenesService::IsMenuSceneActive));
    ScenesService::Get().LoadMenuScene();
    game.Restart();
    EXPECT_THAT(game.Errors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Quenvel
