#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "tests/helpers/test_game.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

std::string due;  // the names of the due pop-ups, such as "AB"
std::string log;

// Opens a message with its name as the title.
class Checker : public IPopUp {
  public:
    explicit Checker(char checkerName) : name(checkerName) {}

  private:
    bool Check() override { return due.find(name) != std::string::npos; }
    void Show(std::function<void()> callback) override {
        log += fmt::format("{} ", name);
        WindowsManager::OpenWindow<MessageWindow>({.title = std::string(1, name)}, "menu", std::move(callback));
    }
    const char name;
};
// The names come from the configured lists of the menu: two that are always shown in this order, and two fallbacks.
struct DailyRewardChecker : Checker {
    DailyRewardChecker() : Checker('A') {}
};
struct MenuSpinChecker : Checker {
    MenuSpinChecker() : Checker('B') {}
};
struct RateUsChecker : Checker {
    RateUsChecker() : Checker('C') {}
};
struct SubscriptionChecker : Checker {
    SubscriptionChecker() : Checker('D') {}
};

class PopUpsTest : public testing::Test, public Owner {
  protected:
    TestGame game;
    void SetUp() override {
        due.clear();
        log.clear();
        PopUpRegistry& kinds = PopUpRegistry::Get();
        kinds.Add<DailyRewardChecker>();
        kinds.Add<MenuSpinChecker>();
        kinds.Add<RateUsChecker>();
        kinds.Add<SubscriptionChecker>();
    }
    bool ShowPopUps() {
        return PopUpController::CheckIsSomePopUpsCanBeShown(this, [] { log += "done "; });
    }
    void CloseTop() {
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.5);
    }
};

TEST_F(PopUpsTest, DuePopUpsAreShownOneAfterAnother) {
    PopUpQueue queue({"DailyRewardChecker", "NobodyHasThisOne", "MenuSpinChecker"},
                     {"RateUsChecker", "SubscriptionChecker"});
    const struct {
        const char *due, *shown;
    } cases[] = {{"", "done "}, {"AB", "A B done "}, {"BCD", "B done "}, {"CD", "C done "}, {"D", "D done "}};
    for (const auto& [now, shown] : cases) {
        log.clear();
        due = now;
        queue.Show([] { log += "done "; });
        due = "";  // what was due at the beginning is shown anyway
        while (WindowsManager::GetTopWindow()) CloseTop();
        EXPECT_EQ(log, shown) << now;
    }
}

TEST_F(PopUpsTest, DuplicateNameDisablesTheQueue) {
    due = "A";
    const std::string name = "DailyRewardChecker";
    for (const auto& [names, further] : {std::pair<std::vector<std::string>, std::vector<std::string>>{{name}, {name}},
                                         {{name, "MenuSpinChecker", name}, {}}}) {
        log.clear();
        PopUpQueue queue(names, further);
        queue.Show([] { log += "done "; });
        EXPECT_EQ(log, "done ");
    }
    EXPECT_THAT(game.Errors(), testing::ElementsAre(testing::HasSubstr("hard or soft!\n popup name is: " + name),
                                                    testing::HasSubstr("Checker " + name + " was added twice!")));
}

TEST_F(PopUpsTest, PopUpsAreShownOncePerMenuVisit) {
    due = "AB";
    GameManager::Get().SplashClosing.Connect(this, [this] {
        EXPECT_TRUE(ShowPopUps());  // the menu may ask before the start is complete
        EXPECT_EQ(log, "");
    });
    // An empty menu that doesn't show pop-ups by itself.
    game->Start();
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::Find() != nullptr; }));
    ScenesService::Get().RegisterScene(ScenesService::menuScene, [] { return std::make_unique<Node>(); });
    ASSERT_TRUE(game.RunUntil([] { return GameManager::Get().StartupCompleted; }));
    game.RunFor(0.5);
    EXPECT_EQ(log, "A ");
    EXPECT_FALSE(ShowPopUps());
    CloseTop();
    CloseTop();
    EXPECT_EQ(log, "A B done ");

    // Opening a chapter stops the pop-ups: none appears over it, and the callback isn't called.
    const auto change = [this](void (ScenesService::*load)(ScenesService::Action)) {
        (ScenesService::Get().*load)({});
        game.RunFor(0.5);
    };
    change(&ScenesService::LoadMenuScene);
    log.clear();
    EXPECT_TRUE(ShowPopUps());
    change(&ScenesService::LoadGameScene);
    EXPECT_EQ(log, "A ");
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);

    due = "D";
    EXPECT_TRUE(PopUpController::TryShowPopUpByCheckerType<Checker>([] { log += "over "; }));
    EXPECT_FALSE(PopUpController::TryShowPopUpByCheckerType<MenuSpinChecker>());
    CloseTop();
    EXPECT_EQ(log, "A D over ");
}

TEST_F(PopUpsTest, ReturningToTheMenuShowsPopUpsThatAreDueNow) {
    due = "A";
    game.Start();
    game.RunFor(0.5);
    for (const char* const shown : {"A ", "B "}) {
        EXPECT_EQ(log, shown);
        CloseTop();
        ScenesService& scenes = ScenesService::Get();
        scenes.RegisterScene(ScenesService::gameScene, [] { return std::make_unique<Node>(); });
        scenes.LoadGameScene();
        game.RunFor(0.5);
        log.clear();
        due = "B";
        scenes.LoadMenuScene();
        game.RunFor(0.5);
    }
}

}  // namespace
}  // namespace Quenvel
