#include "ui/links.h"

#include <SDL2/SDL.h>

#include "core/game.h"

namespace Quenvel {

bool Links::Open(const std::string& address) {
    if (!address.starts_with("https://")) {
        spdlog::error("Only pages behind https are opened, not {}", address);
        return false;
    }
    Game::The<Links>().Opening.Raise(address);
    if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_OpenURL(address.c_str()) != 0) {
        spdlog::error("{} can't be opened: {}", address, SDL_GetError());
        return false;
    }
    return true;
}

}  // namespace Quenvel
