#pragma once

#include <filesystem>
#include <optional>

#include "core/game.h"
#include "engine/program/engine.h"
#include "engine/render/text_block.h"
#include "platform/folders.h"
#include "platform/local_platform.h"

namespace Quenvel {

struct GameOptions {
    std::optional<std::filesystem::path> data;  // replaces the user's own folders
    ScreenOptions screen;
    Vec covered;  // pixels that the camera covers at the top (x), and the system's bar at the bottom (y)
    Audio::Output sound = Audio::Output::Speaker;
    std::string link;                  // the link that opened the game, if any
    std::optional<std::string> cloud;  // address of the players' server; replaces the configured one
};

// The whole game as a process: folders, engine, outside services and one run of the game, in the order of their
// dependencies. Destroying it closes the game.
class GameProcess {
  public:
    explicit GameProcess(const GameOptions& options);

    // Begins the start, which continues in the frame loop.
    void Start();

    static std::filesystem::path ResourceFolder();  // layouts, pictures, configuration

    FontPreloader fonts;  // first, because loading them takes longest
    Folders folders;
    Engine engine;
    LocalPlatform platform;
    Game game{ResourceFolder() / "content"};
};

}  // namespace Quenvel
