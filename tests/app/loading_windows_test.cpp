#include <gmock/gmock.h>

#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "engine/render/renderer.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/menu_controller.h"
#include "story/chapter/game_controller.h"
#include "tests/helpers/test_game.h"
#include "ui/loading/loading_screen_service.h"
#include "ui/loading/loading_window.h"
#include "ui/loading/splash_window.h"
#include "ui/settings/settings_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

TEST(LoadingWindowsTest, SplashShowsProgressWhenTheStartIsSlow) {
    TestGame game;
    WindowsManager::OpenWindow<SplashWindow>();
    game.RunFor(3.9);
    game.Picture("splash");
    EXPECT_EQ(game.Find("progress"), nullptr);
    game.RunFor(2);
    EXPECT_NE(game.Find("progress"), nullptr);
    game.Picture("splash_slow");
    GameManager::Get().CloseSplashWindow();
    GameManager::Get().CloseSplashWindow();
    game.RunFor(0.5);
    EXPECT_EQ(game.Find("progress"), nullptr);
}

// The last frame stays while the pictures of a new or uncovered page are loading.
TEST(LoadingWindowsTest, LibraryIsNotDrawnWithoutItsPictures) {
    TestGame game(0.25f);
    const auto drawn = [&game] { return game->engine.screen.ReadPixels().pixels; };
    auto before = drawn();
    game->Start();
    ASSERT_TRUE(game.RunUntil([&] {
        if (WindowsManager::IsWindowOpen<BooksMenuWindow>()) return true;
        before = drawn();
        return false;
    }));
    EXPECT_TRUE(drawn() == before) << "behind the splash window";
    SettingsWindow& page = WindowsManager::OpenWindow<SettingsWindow>("menu");
    game.RunFor(1);
    before = drawn();
    page.Close();
    game.RunFor(0.01);
    EXPECT_TRUE(drawn() == before) << "behind another page";
    game.RunFor(0.5);
    EXPECT_FALSE(drawn() == before);

    game.Tap("profileTab");
    game.RunFor(1);
    Renderer::Get().DropUnused(0);  // as if the pictures of more pages had taken the place of the library's
    before = drawn();
    game.Tap("forYouTab");
    EXPECT_TRUE(drawn() == before) << "when the player returns to it";
    game.RunFor(0.5);
    EXPECT_FALSE(drawn() == before);
}

// A book's menu cover shows the same face in another place than its preview.
TEST(LoadingWindowsTest, LibraryBeginsWithThePreviewOfTheLastBook) {
    TestGame game(0.25f);
    game.Start();
    UserData::Get().progressionData.lastBookID.Set("rainy_street");
    game.Restart();
    const auto face = [&game] {
        const Screen::Image image = game->engine.screen.ReadPixels();
        return std::vector(&image.pixels[80 * 270], &image.pixels[110 * 270]);
    };
    auto first = face();
    game->Start();
    ASSERT_TRUE(game.RunUntil([&] {
        if (WindowsManager::IsWindowOpen<BooksMenuWindow>()) return true;
        first = face();
        return false;
    }));
    ASSERT_TRUE(game.RunUntil([&] { return face() != first; })) << "behind the splash window";
    first = face();
    game.RunFor(3);
    EXPECT_TRUE(face() == first);
}

TEST(LoadingWindowsTest, ScreenIsNotDarkWhenThePlayerLeavesAChapter) {
    TestGame game(0.25f);
    game.Start();
    MenuController::ReadBook(*BooksService::Get().TryGetBook("rainy_street"), "test");
    ASSERT_TRUE(game.RunUntil([] { return GameController::Find() != nullptr; }));
    game.RunFor(3);
    const auto drawn = [&game] { return game->engine.screen.ReadPixels().pixels; };
    const auto story = drawn();
    Renderer::Get().DropUnused(0);
    Spawn([]() -> Task<> {
        co_await NextFrame();  // as if a tap in this frame had opened the menu
        ScenesService::Get().LoadMenuScene();
    }());
    game.RunFor(0.01);
    EXPECT_TRUE(drawn() == story) << "the book's cover is still loading";
    game.RunFor(0.5);
    EXPECT_FALSE(drawn() == story);
}

TEST(LoadingWindowsTest, SlowLoadCanBeLeftForTheMenu) {
    TestGame game;
    GameServices::Add<ScenesService>();
    LoadingWindow& window = WindowsManager::OpenWindow<LoadingWindow>();
    game.RunFor(0.5);
    game.Picture("loading");
    window.SetTargetProgress(0.951f);
    game.RunFor(3.3);
    EXPECT_THAT(game.Texts(), testing::Contains("96%"));
    window.ShowHomeButtonLater();
    game.RunFor(2.3);
    EXPECT_EQ(game.Find("home"), nullptr);
    window.SetTargetProgress(0);
    EXPECT_THAT(game.Texts(), testing::Contains("0%")) << "another load begins";
    window.SetBackground(LoadPicture("interface/loading_2"), LoadingBackgroundMode::Preview);
    game.RunFor(1);
    game.Picture("loading_long");
    bool isStopped = false;
    window.HomePressed.Connect([&] { isStopped = true; });
    game.Tap("home");
    EXPECT_TRUE(isStopped);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<LoadingWindow>());
}

TEST(LoadingWindowsTest, LoadingScreenWithoutAPictureIsSkipped) {
    TestGame game;
    game.SetRemoteValue("NewLoadingScreensData", R"(["unknown", "loading_2"])");
    game.Start();
    PicturePtr first;
    ASSERT_TRUE(game.RunUntil([&first] {
        first = LoadingScreenService::Get().GetCurrentLoadingScreen();
        return first != nullptr;
    }));
    EXPECT_THAT(first->Name(), testing::HasSubstr("loading_2"));
}

TEST(LoadingWindowsTest, FirstPictureOfTheBookReplacesTheLoadingScreenWithoutFading) {
    TestGame game;
    LoadingWindow& window = WindowsManager::OpenWindow<LoadingWindow>();
    const Pic& background = *window.Root().FindNode<Pic>("background");
    const PicturePtr cover = LoadPicture("interface/loading_2");
    const PicturePtr other = LoadPicture("interface/loading_3");
    window.SetBackground(cover, LoadingBackgroundMode::Preview);
    EXPECT_EQ(background.Shown(), cover);
    window.SetBackground(other, LoadingBackgroundMode::Other);
    game.RunFor(0.6);
    EXPECT_EQ(background.Shown(), cover) << "changes while the book may open at any moment";
    EXPECT_TRUE(game.RunUntil([&] { return background.Shown() == other; }));
}

TEST(LoadingWindowsTest, LoadingScreensTakeTurns) {
    TestGame game;
    game.Start();
    LoadingScreenService& screens = LoadingScreenService::Get();
    ASSERT_TRUE(game.RunUntil([&screens] { return screens.GetCurrentLoadingScreen() != nullptr; }));
    std::string names;
    for (const double pause : {0, 2, 10, 10, 10}) {
        game->engine.loop.SetNow(GameTimeService::Now().PlusSeconds(pause));
        const PicturePtr screen = screens.GetCurrentLoadingScreen();
        ASSERT_TRUE(screen);
        const std::string_view name = screen->Name();
        names += name.at(name.rfind("loading_") + 8);
    }
    EXPECT_EQ(names, "11231");
    LocalSettings::currentLoadingScreenIndex.Set(5);
    EXPECT_EQ(screens.GetCurrentLoadingScreen(), nullptr);
    LocalSettings::currentLoadingScreenIndex.Set(-2);
    EXPECT_TRUE(screens.GetCurrentLoadingScreen());
}

}  // namespace
}  // namespace Quenvel
