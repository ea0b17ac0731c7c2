#include <gtest/gtest.h>

#include "core/scenes/scenes_service.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/loading_overlay.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/screen_fader.h"
#include "ui/windows/window_follower.h"

namespace Quenvel {
namespace {

class Listed : public DefaultWindow {};
class Other : public DefaultWindow {};
class ChapterFinishedWindow : public DefaultWindow {};

class LayersTest : public testing::Test {
  protected:
    TestGame game;
};

// The steps are the same for each rule: a listed window opens, another one opens above it, both close, and finally a
// window opens that hides all followers.
TEST_F(LayersTest, FollowersObeyTheirRules) {
    const struct {
        const char *rule, *states;  // the order; "-" if hidden, "!" if it ignores touches
    } cases[] = {
        {"above", "1 3 1 0 -1"},
        {"aboveListed", "1 -10 1 -10 --10"},
        {"shownOverListed", "1 -1 1 0 --1"},
        {"frontOfListed", "1 -10! 1 -10 --10!"},
        {"staysInFront", "1 3 1 1 -1"},
        {"hiddenWhileOpen", "-10-! -10-! -10-! -10 --10"},
        {"onlyUnder", "-10 off -10 -10 off"},
    };
    for (const auto& [rule, states] : cases) {
        Node& node = game->engine.stage.Root().AddChild<Node>();
        node.SetOrder(-10);
        node.Add<WindowFollower>(
            boost::json::value{{"rule", rule}, {"windows", {"Listed"}}, {"goneUnder", {"ChapterFinishedWindow"}}});
        std::string seen;
        const auto look = [&] {
            if (!seen.empty()) seen += ' ';
            if (!node.IsActive()) {
                seen += "off";
                return;
            }
            seen += fmt::format("{}{}{}{}", node.IsVisible() ? "" : "-", *node.Order(),
                                node.GetPose().opacity > 0 ? "" : "-", node.IsInteractive() ? "" : "!");
        };
        WindowsManager::OpenWindow<Listed>();
        look();
        WindowsManager::OpenWindow<Other>();
        look();
        WindowsManager::GetTopWindow()->Close();
        look();
        WindowsManager::GetTopWindow()->Close();
        look();
        WindowsManager::OpenWindow<ChapterFinishedWindow>();
        look();
        EXPECT_EQ(seen, states) << rule;
        node.Destroy();
        WindowsManager::GetTopWindow()->Close();
    }
}

TEST_F(LayersTest, FaderCoversTheReturnFromAChapter) {
    game.Start();
    EXPECT_FALSE(ScreenFader::TryFadeInCurrentScene());
    EXPECT_EQ(game.Find("heart"), nullptr);
    ScenesService& scenes = ScenesService::Get();
    scenes.RegisterScene(ScenesService::gameScene, [] { return std::make_unique<Node>(); });
    scenes.LoadGameScene();
    game.RunFor(0.2);
    scenes.LoadMenuScene();
    ASSERT_NE(game.Find("heart"), nullptr);
    game.RunFor(0.6);
    game.Picture("fader");
    EXPECT_NE(game.Find("heart"), nullptr);
    game.RunFor(0.7);
    EXPECT_EQ(game.Find("heart"), nullptr);
}

TEST_F(LayersTest, LoadingOverlayBlocksTouchesUntilItIsHidden) {
    WindowsManager::OpenWindow<ErrorMessageWindow>();
    LoadingOverlay::Show();
    LoadingOverlay::Show();
    game.Tap("okayButton");  // before the overlay is visible
    game.RunFor(0.5);
    game.Picture("loading_overlay");
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_NE(WindowsManager::GetTopWindow(), nullptr);
    LoadingOverlay::Hide();
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);
}

}  // namespace
}  // namespace Quenvel
