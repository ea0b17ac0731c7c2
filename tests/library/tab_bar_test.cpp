#include "analytics/analytics_context.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/shop/composed_shop_window.h"
#include "library/menu/link_targets.h"
#include "library/menu/menu_controller.h"
#include "library/menu/recommendation_after_book_window.h"
#include "library/menu/tab_bar_controller.h"
#include "library/preview/book_preview_window.h"
#include "tests/library/menu_test.h"
#include "tests/ui/windows/every_window.h"
#include "ui/settings/settings_window.h"
#include "ui/windows/messages/message_windows.h"
#include "userdata/local_settings.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class TabBarTest : public MenuTest {
  protected:
    // The open windows, from back to front.
    std::string Windows() {
        std::string names;
        for (const DefaultWindow* const window : WindowsManager::GetOpenWindows())
            names += (names.empty() ? "" : " ") + ShortTypeName(typeid(*window));
        return names;
    }
    std::vector<std::string> Sections() {
        std::vector<std::string> sections;
        for (const boost::json::object& event : game.Events())
            if (event.at("event") == "section_shown_2") {
                const boost::json::object& about = event.at("parameters").as_object();
                sections.push_back(fmt::format("{} < {}", about.at("section").as_string().c_str(),
                                               about.at("screen").as_string().c_str()));
            }
        return sections;
    }
};

TEST_F(TabBarTest, OpensOnePageAtATime) {
    Start();
    const std::string& place = AnalyticsContext::Get().currentPlace;
    const struct {
        std::function<void()> act;
        std::string windows, place;
    } steps[] = {
        {[] {}, "BooksMenuWindow", "ForYou"},
        {[&] { game.Tap("forYouTab"); }, "BooksMenuWindow", "ForYou"},
        {[&] { game.Tap("profileTab"); }, "SettingsWindow", "Profile"},
        {[&] { game.Tap("profileTab"); }, "SettingsWindow", "Profile"},
        {[&] { game.Press(Key::Escape); }, "BooksMenuWindow", "ForYou"},
        {[&] { game.Press(Key::Escape); }, "BooksMenuWindow", "ForYou"},
        {[&] { game.Tap("profileTab"); }, "SettingsWindow", "Profile"},
        {[&] { game.Tap("closeButton"); }, "BooksMenuWindow", "ForYou"},
        {[&] { game.Tap("profileTab"); }, "SettingsWindow", "Profile"},
        {[] { EventsManager::Get().Publish(ShowForYouTabEvent()); }, "BooksMenuWindow", "ForYou"},
    };
    for (const auto& step : steps) {
        step.act();
        game.RunFor(0.4);
        EXPECT_EQ(Windows(), step.windows) << "step " << &step - steps;
        EXPECT_EQ(place, step.place) << "step " << &step - steps;
    }
    const std::vector<std::string> reported{"ForYou < ForYou",  "Profile < ForYou", "ForYou < Profile",
                                            "Profile < ForYou", "ForYou < Profile", "Profile < ForYou",
                                            "ForYou < Profile"};
    EXPECT_TRUE(game.RunUntil([&] { return Sections() == reported; }, 10)) << testing::PrintToString(Sections());

    game.Tap("profileTab");
    ScenesService::Get().LoadOnboardingScene();
    game.RunFor(0.2);
    EXPECT_EQ(Windows(), "");
}

TEST_F(TabBarTest, BalanceOnEachPageOpensTheShop) {
    Start();
    for (const char* const tab : {"forYouTab", "challengesTab", "rewardsTab"}) {
        game.Tap(tab);
        game.RunFor(0.5);
        game.Tap("wallet");
        game.RunFor(0.5);
        EXPECT_TRUE(WindowsManager::IsWindowOpen<ComposedShopWindow>()) << tab;
        game.Press(Key::Escape);
        game.RunFor(0.5);
    }
    game.RunFor(10);
    EXPECT_EQ(game.EventValues("shop_open", "source"), std::vector<std::string>(3, "MenuScene"));
}

TEST_F(TabBarTest, ChallengesOpenOnceWhenTheOnboardingChallengesHaveJustEnded) {
    Start();
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(4));
    game.Tap("challengesTab");
    EXPECT_TRUE(UserData::Get().newChallengesData.tutorChallangesFinished);
    EXPECT_EQ(Windows(), "ChallengesV2Window");
}

class ContentReleaseTutorialWindow : public DefaultWindow {};

TEST_F(TabBarTest, IsVisibleOnPagesButNotOnOtherWindows) {
    Start();
    const auto isVisible = [&] {
        game.RunFor(0.5);
        return game.Find("forYouTab") != nullptr;
    };
    EXPECT_TRUE(isVisible());
    MenuController::OpenBookPreview("night_train", "test");
    EXPECT_EQ(game.Find("forYouTab"), nullptr) << "it disappears at once";
    EXPECT_FALSE(isVisible());
    game.Press(Key::Escape);
    EXPECT_TRUE(isVisible());
    game.Tap("profileTab");
    game.Tap("languageButton");
    game.RunFor(0.5);
    game.Tap("goBackButton");  // the page on top of the settings covers the tabs
    game.RunFor(0.5);
    EXPECT_EQ(game.Find("goBackButton"), nullptr);

    WindowsManager::OpenWindow<ContentReleaseTutorialWindow>();
    EXPECT_TRUE(isVisible());
    WindowsManager::GetTopWindow()->Close();
    WindowsManager::OpenWindow<RecommendationAfterBookWindow>({.book = BooksService::Get().TryGetBook("rainy_street")});
    WindowsManager::OpenWindow<ContentReleaseTutorialWindow>();
    EXPECT_FALSE(isVisible());
}

TEST_F(TabBarTest, LinkOpensItsTargetAndThenContinuesOnce) {
    Start();
    int calls = 0;
    const auto next = [&calls] { ++calls; };
    for (const char* const target : {"", "nowhere", "subscription"}) {
        calls = 0;
        OpenLinkTarget(target, next);
        EXPECT_EQ(calls, 1) << target;
        EXPECT_EQ(Windows(), "BooksMenuWindow") << target;
    }
    calls = 0;
    OpenLinkTarget("shop", next);
    game.RunFor(1);
    EXPECT_EQ(Windows(), "BooksMenuWindow ComposedShopWindow");
    EXPECT_EQ(calls, 0);
    game.Press(Key::Escape);
    game.RunFor(1);
    EXPECT_EQ(calls, 1);

    for (const auto& [target, page] : {std::pair{"challenges", "ChallengesV2Window"}, {"profile", "SettingsWindow"}}) {
        calls = 0;
        OpenLinkTarget(target, next);
        EXPECT_EQ(Windows(), page);
        EXPECT_EQ(calls, 0);
        game.Tap("forYouTab");
        game.Tap("profileTab");
        game.Tap("forYouTab");
        EXPECT_EQ(calls, 1);
    }
}

TEST_F(TabBarTest, BookFromALinkIsShownInTheLibrary) {
    Start();
    Book("fantasy_winter_court").record.isMarketingOnly = true;
    const struct {
        const char* book;
        bool isShown;
    } cases[] = {{"night_train", true},
                 {"fantasy_winter_court", true},  // in no row of the library
                 {"red_umbrella", false},
                 {"nobody_knows_it", false}};
    for (const auto& [book, isShown] : cases) {
        LocalSettings::ThisRun().startingWindow = "profile";
        LocalSettings::ThisRun().startingBookId = book;
        ScenesService::Get().LoadMenuScene();
        game.RunFor(0.5);
        EXPECT_EQ(Windows(), "SettingsWindow") << book;
        game.Press(Key::Escape);
        game.RunFor(0.5);
        EXPECT_EQ(WindowsManager::IsWindowOpen<BookPreviewWindow>(), isShown) << book;
        EXPECT_EQ(LocalSettings::ThisRun().startingBookId, "");
    }
}

TEST_F(TabBarTest, ClosingMenuOpensNoWindowsUnderTheNextOne) {
    Start();
    ScenesService& scenes = ScenesService::Get();
    scenes.LoadMenuScene();
    game->engine.stage.input.Tap(*game.Find("profileTab"));
    game.RunFor(1);
    EXPECT_TRUE(Windows().starts_with("BooksMenuWindow")) << Windows();

    LocalSettings::ThisRun().startingBookId = "night_train";
    scenes.LoadMenuScene();
    game.RunFor(1. / 60);
    scenes.LoadMenuScene();  // the library of a player who came through marketing is loaded again
    game.RunFor(1);
    EXPECT_TRUE(Windows().starts_with("BooksMenuWindow BookPreviewWindow")) << Windows();
}

TEST_F(TabBarTest, AnotherBookIsRecommendedOnceAfterAFinishedOne) {
    Start();
    const struct {
        const char* finished;
        bool isAllowed, wasRead, isShown;
    } cases[] = {{"old_theatre", false, false, false},
                 {"night_train", true, false, false},
                 {"old_theatre", true, true, false},
                 {"old_theatre", true, false, true}};
    for (const auto& [finished, isAllowed, wasRead, isShown] : cases) {
        UserData::Get().progressionData.lastBookID.Set(finished);
        BooksService::Get().TryGetBook("rainy_street")->Saves().bookWasRead.Set(wasRead);
        LocalSettings::ThisRun().canShowRecommendationsWindow = isAllowed;
        ScenesService::Get().LoadMenuScene();
        game.RunFor(1);
        EXPECT_EQ(WindowsManager::IsWindowOpen<RecommendationAfterBookWindow>(), isShown) << finished;
    }
    EXPECT_THAT(game.Texts(), testing::Contains("Romance  •  Mystery"));
    game.Picture("recommendation");
    game.Tap("closeButton");
    game.RunFor(1);
    EXPECT_EQ(Windows(), "BooksMenuWindow BookPreviewWindow");
    ScenesService::Get().LoadMenuScene();
    game.RunFor(1);
    EXPECT_EQ(Windows(), "BooksMenuWindow");

    RecommendationAfterBookWindowChecker checker;
    UserData::Get().progressionData.lastBookID.Set("night_train");  // has been read on another device since `Check`
    static_cast<IPopUp&>(checker).Show([] {});
    EXPECT_EQ(Windows(), "BooksMenuWindow");
}

TEST_F(TabBarTest, RecommendationMayHaveATextInsteadOfAKey) {
    Start();
    WindowsManager::OpenWindow<RecommendationAfterBookWindow>({.book = &Book("rainy_street"), .text = "Try the rain."});
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), testing::Contains("Try the rain."));
    EXPECT_THAT(game.Errors(), testing::IsEmpty());
}

const EveryWindow recommendation{
    "RecommendationAfterBookWindow", [] {
        WindowsManager::OpenWindow<RecommendationAfterBookWindow>(
            {.book = BooksService::Get().TryGetBook("rainy_street"), .text = "TXT_RECOMMENDATION_AFTER_BOOK"});
    }};

}  // namespace
}  // namespace Quenvel
