#include "app/game/game_process.h"

#include <SDL2/SDL_image.h>

#include "app/connect/connect.h"
#include "app/game/startup/starter.h"
#include "content/content_address.h"
#include "core/game_config.h"
#include "engine/storage/files.h"
#include "ui/widgets/safe_area.h"

namespace Quenvel {

std::filesystem::path GameProcess::ResourceFolder() { return QUENVEL_ROOT; }

namespace {
// The platform needs the server's address before the game's own configuration is loaded.
std::string ConfiguredCloud() try {
    const std::filesystem::path file = GameProcess::ResourceFolder() / "content/config" / StorageConfig::file;
    return FromJson<StorageConfig>(ReadFile(file).value_or("{}")).cloud;
} catch (const std::exception& error) {
    spdlog::error("{}: {}", StorageConfig::file, error.what());
    return "";
}

// Sets the icon that the desktop shows for the window.
void ShowIcon(SDL_Window* window) {
    if (!window) return;
    SDL_Surface* const icon = IMG_Load((GameProcess::ResourceFolder() / "content/art/interface/book.svg").c_str());
    if (icon) SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}
}  // namespace

GameProcess::GameProcess(const GameOptions& options)
    : fonts({{"Vollkorn", 600, 42},  // those of the first screens
             {"Vollkorn", 600, 48},
             {"Vollkorn", 600, 62},
             {"Vollkorn", 600, 88},
             {"Cabin", 500, 42},
             {"Cabin", 500, 36},
             {"Cabin", 600, 34},
             {"Cabin", 700, 42},
             {"Cabin", 700, 46}}),
      folders(options.data),
      engine({.deviceFolder = folders.device, .screen = options.screen, .sound = options.sound}),
      platform(folders, options.cloud ? *options.cloud : ConfiguredCloud()) {
    ShowIcon(engine.screen.Window());
    platform.links.first = options.link;
    SetPixelCacheFolder(folders.device / "pictures");
    engine.layouts.LoadStyle(ResourceFolder() / "src/ui/style");
    engine.layouts.AddFolder(ResourceFolder() / "src");
    AddPictureFolder(ResourceFolder() / "content/art");
    AddPictureFolder(ResourceFolder() / "content/books");
    ConnectModules();
    const float units = engine.screen.Size().x / options.screen.size.x;
    SafeArea::Get().Set(options.covered.x * units, options.covered.y * units);
}

void GameProcess::Start() {
    // The players' server isn't needed: without it, the player's data is only sent later.
    engine.http.AddServer(Config<StorageConfig>().contentServer);
    Starter::Get().Start();
}

}  // namespace Quenvel
