#include "app/game/game_process.h"

#include "app/connect/connect.h"
#include "app/game/startup/starter.h"

namespace Quenvel {

std::filesystem::path GameProcess::ResourceFolder() { return QUENVEL_ROOT; }

GameProcess::GameProcess(const GameOptions& options)
    : folders(options.data),
      engine({.deviceFolder = folders.device, .screen = options.screen, .sound = options.sound}),
      platform(folders) {
    platform.links.first = options.link;
    WarmUpText({{.font = "Vollkorn", .weight = 600}, {.font = "Cabin", .weight = 700}, {.font = "Cabin"}});
    SetPixelCacheFolder(folders.device / "pictures");
    engine.layouts.LoadStyle(ResourceFolder() / "src/ui/style");
    engine.layouts.AddFolder(ResourceFolder() / "src");
    AddPictureFolder(ResourceFolder() / "content/art");
    AddPictureFolder(ResourceFolder() / "content/books");
    ConnectRooms();
}

void GameProcess::Start() { Game::The<Starter>().Start(); }

}  // namespace Quenvel
