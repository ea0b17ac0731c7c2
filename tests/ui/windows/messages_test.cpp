#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/network/connectivity_service.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

using testing::Contains;

class MessagesTest : public testing::Test {
  protected:
    TestGame game;
    std::string log;
    std::function<void()> Note(const char* word) {
        return [this, word] { log += fmt::format("{} ", word); };
    }
};

TEST_F(MessagesTest, EachButtonCallsItsActionBeforeOnClosed) {
    const struct {
        const char *tap, *calls;
    } cases[] = {{"yesButton", "yes closed "}, {"noButton", "no closed "}, {nullptr, "no closed "}};
    for (const auto& [tap, calls] : cases) {
        log.clear();
        WindowsManager::OpenWindow<MessageWindow>({.title = "Go?", .onConfirm = Note("yes"), .onClose = Note("no")}, "",
                                                  Note("closed"));
        game.RunFor(0.5);
        tap ? game.Tap(tap) : game.Press(Key::Escape);
        game.RunFor(0.5);
        EXPECT_EQ(log, calls);
    }
}

TEST_F(MessagesTest, ImportantNoticeIgnoresTapsWhileItFadesIn) {
    WindowsManager::OpenWindow<ImportantDialogWindow>("Later that day");
    game.RunFor(0.4);
    game->engine.stage.input.Tap({540, 960});
    game.RunFor(1);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ImportantDialogWindow>());
}

TEST_F(MessagesTest, AgreeingIsPossibleAfterFiveSeconds) {
    AgreeWithTimerWindow& window = WindowsManager::OpenWindow<AgreeWithTimerWindow>();
    window.SetContent("", "TXT_OFFLINE", Note("agreed"));
    for (const char* const caption : {"OK (5)", "OK (4)", "OK (3)", "OK (2)", "OK (1)"}) {
        game.RunFor(0.5);
        EXPECT_THAT(game.Texts(), Contains(caption));
        game.Tap("okayButton");
        game.RunFor(0.5 - 1. / 30);
    }
    EXPECT_EQ(log, "");
    game.RunFor(0.1);
    EXPECT_THAT(game.Texts(), Contains("OK"));
    EXPECT_THAT(game.Texts(), Contains("You are offline"));
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(log, "agreed ");
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);
}

TEST_F(MessagesTest, NetworkErrorRetriesAtGrowingIntervals) {
    WindowsManager::OpenWindow<NetworkErrorWindow>();
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), Contains("No answer yet"));
    game.Picture("server_silent");
    WindowsManager::CloseAllWindows();
    game->engine.http.SetReachable(false);
    WindowsManager::OpenWindow<NetworkErrorWindow>("", Note("retry"));
    game.RunFor(0.1);
    EXPECT_THAT(game.Texts(), Contains("You are offline"));
    std::vector<int> waits;  // the first number of each countdown
    int last = 0;
    const auto read = [&] {
        for (const std::string& text : game.Texts())
            if (const std::size_t at = text.find("Trying again in "); at != std::string::npos) {
                const int seconds = std::stoi(text.substr(at + 16));
                if (seconds > last) waits.push_back(seconds);
                last = seconds;
            }
    };
    for (int i = 0; i < 700; ++i) {
        game.RunFor(0.1);
        read();
    }
    ASSERT_GE(waits.size(), 7u);
    EXPECT_THAT(std::vector(waits.begin(), waits.begin() + 4), testing::ElementsAre(2, 2, 3, 5));
    const int about[] = {8, 12, 16};
    for (std::size_t i = 4; i < 7; ++i) EXPECT_NEAR(waits[i], about[i - 4], 1);
    EXPECT_EQ(log, "");
    game->engine.http.SetReachable(true);
    game.RunFor(20);
    EXPECT_EQ(log, "retry ");
}

TEST_F(MessagesTest, NetworkErrorKeepsItsTextUntilTheNextRetry) {
    game->engine.http.SetReachable(false);
    WindowsManager::OpenWindow<NetworkErrorWindow>();
    game.RunFor(1);
    game->engine.http.SetReachable(true);
    game.RunFor(1.1);  // before the next retry
    EXPECT_THAT(game.Texts(), Contains("You are offline"));
}

TEST_F(MessagesTest, NetworkErrorUsesTheTopWindowAsItsSource) {
    WindowsManager::OpenWindow<MessageWindow>({}, "menu");
    for (const auto& [given, source] : {std::pair{"", "menu/MessageWindow"}, {"books", "books"}}) {
        ConnectivityService::ShowNetworkErrorWindow({}, given);
        NetworkErrorWindow* const window = WindowsManager::GetOpenWindow<NetworkErrorWindow>();
        ASSERT_TRUE(window);
        EXPECT_EQ(window->source, source);
        window->Close();
        game.RunFor(0.5);
    }
}

}  // namespace
}  // namespace Quenvel
