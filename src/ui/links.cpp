#include "ui/links.h"

#include <SDL2/SDL.h>

#include "ui/legal/web_page_window.h"

namespace Quenvel {

namespace {
// For the log: the query may contain the player's ID.
std::string WithoutQuery(const std::string& address) { return address.substr(0, address.find('?')); }

bool OpenInBrowser(const std::string& address) {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_OpenURL(address.c_str()) == 0) return true;
    spdlog::error("{} can't be opened: {}", WithoutQuery(address), SDL_GetError());
    return false;
}
}  // namespace

bool Links::Open(const std::string& address, std::function<void()> onClosed) {
    const bool isSafe = address.starts_with("https://");
    if (isSafe)
        Get().Opening.Raise(address);
    else
        spdlog::error("{} isn't opened, because it isn't an https page", WithoutQuery(address));
    if (isSafe && WebPageWindow::Show(address, onClosed)) return true;
    const bool isOpen = isSafe && OpenInBrowser(address);
    if (onClosed) onClosed();
    return isOpen;
}

}  // namespace Quenvel
