#pragma once

#include <filesystem>
#include <optional>

#include "core/game.h"
#include "engine/program/engine.h"
#include "platform/folders.h"
#include "platform/local_platform.h"

namespace Quenvel {

struct GameOptions {
    std::optional<std::filesystem::path> data;  // in place of the user's own folders
    ScreenOptions screen;
    Vec covered;  // as a phone's camera and bars do at the upper and the lower edge of that screen
    Audio::Output sound = Audio::Output::Speaker;
    std::string link;                  // that opened the game
    std::optional<std::string> cloud;  // the players' server, in place of the configured one
};

// The whole game as a process: folders, engine, outside services and one run of the game, in the order in which they
// need each other. Destroying it closes the game.
class GameProcess {
  public:
    explicit GameProcess(const GameOptions& options);

    // From here on the frame loop does the rest.
    void Start();

    static std::filesystem::path ResourceFolder();  // layouts, pictures, configuration

    Folders folders;
    Engine engine;
    LocalPlatform platform;
    Game game{ResourceFolder() / "content"};
};

}  // namespace Quenvel
