#include "engine/program/engine.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <csignal>

namespace Quenvel {
namespace {

TEST(EngineTest, GameContinuesIfATapFails) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("quenvel-engine-{}", getpid());
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
    int taps = 0;
    {
        Engine engine({folder, {.isOffscreen = true, .scale = 0.1f}, Audio::Output::Silence});
        Node& button = engine.stage.Root().AddChild<Node>("button");
        button.ChangeRules().w = button.ChangeRules().h = Length::Fill;
        button.Tapped.Connect([&taps] {
            if (++taps == 2) Engine::Close();
            throw std::runtime_error("on purpose");
        });
        for (const SDL_EventType type :
             {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            SDL_Event event{.type = type};
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = event.button.y = 50;
            SDL_PushEvent(&event);
        }
        engine.Run();
    }
    EXPECT_EQ(taps, 2);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, SIG_DFL);
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace Quenvel
