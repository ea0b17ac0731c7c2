#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <ctime>
#include <iostream>
#include <numeric>

#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "economy/ads/advertisement_window.h"
#include "library/menu/menu_controller.h"
#include "tests/cloud/faulty_connection.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

// Prints measurements. The tests fail only if a value is far too high.
namespace Quenvel {
namespace {

using Clock = std::chrono::steady_clock;

double WorkedMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

double Median(std::vector<double> values) {
    std::ranges::sort(values);
    return values[values.size() / 2];
}

// Measures the real time until a returning player sees the first screen.
TEST(CloudSpeed, StartDoesNotWaitForTheServer) {
    FaultyConnection connection(ServerAddress());
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("quenvel-start-{}", getpid());
    const std::pair<const char*, std::string> servers[] = {
        {"no server", ""}, {"a server", connection.Address()}, {"an unreachable server", connection.Address()}};
    for (const auto& [name, address] : servers) {
        if (name == std::string_view("an unreachable server")) connection.fault = FaultyConnection::Fault::NoConnection;
        std::vector<double> starts;
        int requests = 0;
        for (int time = 0; time < 8; ++time) {
            if (time == 1) requests = connection.requests;
            const Clock::time_point begin = Clock::now();
            GameProcess process({.data = folder,
                                 .screen = {.isOffscreen = true, .scale = 0.2f},
                                 .sound = Audio::Output::Silence,
                                 .cloud = address});
            process.Start();
            const auto passed = [&begin] { return std::chrono::duration<double>(Clock::now() - begin).count(); };
            for (double last = passed(); !GameManager::Get().StartupCompleted && passed() < 20;) {
                const double now = passed();
                process.engine.loop.Step(now - last);
                last = now;
            }
            if (time > 0) starts.push_back(passed() * 1e3);
            for (int frame = 0; time == 0 && frame < 300; ++frame) {  // until the account is created
                process.engine.jobs.WaitUntilIdle();
                process.engine.loop.Step(1. / 30);
            }
        }
        std::cout << fmt::format("start with {}: {:.0f} ms, at most {:.0f}; {} requests in 7 starts\n", name,
                                 Median(starts), std::ranges::max(starts), connection.requests - requests);
        EXPECT_LT(Median(starts), 3000);
    }
    std::filesystem::remove_all(folder);
}

// Finds an element that the player can tap.
Node* FindTappable(std::string_view name) {
    Node* found = nullptr;
    const std::function<void(Node&)> visit = [&](Node& node) {
        if (!node.IsActive() || !node.IsVisible() || node.GetPose().opacity <= 0) return;
        if (node.name == name && node.IsInteractive()) found = &node;
        for (Node* const inner : node.Nodes()) visit(*inner);
    };
    DefaultWindow* const top = WindowsManager::GetTopWindow();
    visit(top ? top->Root() : Stage::Get().Root());
    return found;
}

void ReadOn(int tap) {
    if (WindowsManager::IsWindowOpen<AdvertisementWindow>()) return;  // leaving early would give no reward
    Input& input = Stage::Get().input;
    if (ScenesService::IsMenuSceneActive() && (!WindowsManager::GetTopWindow() || !FindTappable("play"))) {
        constexpr const char* books[] = {"rainy_street", "night_train", "two_letters", "paper_hearts"};
        MenuController::OpenBookPreview(books[tap / 7 % std::size(books)], "test");
        return;
    }
    for (const std::string_view name :
         {"readButton", "play", "payAndPlay", "keyFree", "yes", "confirmFree", "confirm", "confirmButton", "collect",
          "option", "tag", "skipButton", "button", "1", "0", "closeButton"})
        if (Node* const node = FindTappable(name)) return input.Tap(*node);
    input.Tap(Vec{540, 700});
}

// Taps every four seconds.
TEST(CloudSpeed, HourOfReading) {
    for (const bool isWithServer : {false, true}) {
        FaultyConnection connection(ServerAddress());
        TestGame::cloud = isWithServer ? connection.Address() : "";
        TestGame game(0.2f);
        game.Start();
        game.RunFor(20);
        UserData& data = UserData::Get();
        data.currencyData.diamondsAmount.Set(20'000);
        const std::size_t bytes = connection.sentBytes;
        const int requests = connection.requests;
        std::vector<double> frames;
        for (int tap = 0; tap < 900; ++tap) {
            data.currencyData.ticketsAmount.Assign(50);  // so that reading never stops
            ReadOn(tap);
            for (int frame = 0; frame < 120; ++frame) {
                game->engine.jobs.WaitUntilIdle();
                const double worked = WorkedMilliseconds();
                game->engine.loop.Step(1. / 30);
                frames.push_back(WorkedMilliseconds() - worked);
            }
        }
        const double all = std::accumulate(frames.begin(), frames.end(), 0.);
        std::cout << fmt::format(
            "an hour with{} server: {} lines read, {} requests, {} KB sent; a frame works {:.3f} ms, at most {:.1f}\n",
            isWithServer ? " a" : "out a", *data.readerData.dialoguesReadCount, connection.requests - requests,
            (connection.sentBytes - bytes) / 1024, all / static_cast<double>(frames.size()), std::ranges::max(frames));
        TestGame::cloud.reset();
    }
}

}  // namespace
}  // namespace Quenvel
