#pragma once

#include <atomic>
#include <filesystem>

#include "engine/audio/audio.h"
#include "engine/loop/jobs.h"
#include "engine/net/http.h"
#include "engine/render/screen.h"
#include "engine/scene/scene.h"
#include "engine/storage/device_settings.h"
#include "engine/view/layouts.h"
#include "engine/view/stage.h"

namespace Quenvel {

struct EngineOptions {
    std::filesystem::path deviceFolder;  // settings and caches
    ScreenOptions screen;
    Audio::Output sound = Audio::Output::Speaker;
};

// All parts of the engine. Each part may use those declared before it.
class Engine : public Current<Engine> {
  public:
    explicit Engine(const EngineOptions& options);

    // Runs the game in real time, with the input of its window, until the window is closed or `Close` is called.
    void Run();
    // Can be called from any thread or signal handler.
    static void Close() { closing = true; }
    static bool IsClosing() { return closing; }

    FrameLoop loop;
    Jobs jobs;
    DeviceSettings settings;
    Http http;
    Scene scene;
    Layouts layouts;
    Screen screen;
    Stage stage;
    Audio audio;

  private:
    void HandleInput();
    void HandleWindowEvent(int event);
    inline static std::atomic<bool> closing = false;
};

}  // namespace Quenvel
