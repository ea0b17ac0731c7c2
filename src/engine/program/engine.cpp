#include "engine/program/engine.h"

#include <SDL2/SDL.h>
#include <spdlog/spdlog.h>

#include <chrono>
#include <csignal>

#include "engine/view/sdl_input.h"

namespace Quenvel {

Engine::Engine(const EngineOptions& options)
    : settings(options.deviceFolder / "settings.db"), screen(options.screen), stage(screen), audio(options.sound) {}

void Engine::Run() {
    using Clock = std::chrono::steady_clock;
    closing = false;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { Close(); });
    loop.SetWake([] {
        SDL_Event event{.type = SDL_USEREVENT};
        SDL_PushEvent(&event);
    });

    const Connection input = loop.During(Phase::Input).Connect([this](double) { HandleInput(); });

    Clock::time_point last = Clock::now();
    while (!closing) {
        const Clock::time_point begin = Clock::now();
        loop.Step(std::chrono::duration<double>(begin - last).count());
        last = begin;

        const auto next = begin + std::chrono::duration<double>(1 / loop.frameRate);
        const auto rest = std::chrono::duration_cast<std::chrono::milliseconds>(next - Clock::now()).count();
        if (rest > 0) SDL_WaitEventTimeout(nullptr, static_cast<int>(rest));
    }
    input.Disconnect();
    loop.SetWake(nullptr);
}

void Engine::HandleInput() {
    for (SDL_Event event; SDL_PollEvent(&event);) try {
            if (event.type == SDL_QUIT)
                Close();
            else if (event.type == SDL_WINDOWEVENT)
                HandleWindowEvent(event.window.event);
            else
                HandleInputEvent(event, stage.input, screen);
        } catch (const std::exception& error) {
            spdlog::error("An input event failed: {}", error.what());
        }
}

void Engine::HandleWindowEvent(int event) {
    switch (event) {
        case SDL_WINDOWEVENT_FOCUS_LOST: loop.SetFocused(false); break;
        case SDL_WINDOWEVENT_FOCUS_GAINED: loop.SetFocused(true); break;
        case SDL_WINDOWEVENT_MINIMIZED: loop.SetPaused(true); break;
        case SDL_WINDOWEVENT_RESTORED: loop.SetPaused(false); break;
        default: break;
    }
}

}  // namespace Quenvel
