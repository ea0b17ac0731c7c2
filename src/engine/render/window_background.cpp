#include "engine/render/window_background.h"

#include <SDL2/SDL_syswm.h>

namespace Quenvel {

void SetBlackBackground([[maybe_unused]] SDL_Window* window) {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    XSetWindowAttributes attributes{};
    attributes.background_pixel = 0;
    attributes.bit_gravity = NorthWestGravity;
    XChangeWindowAttributes(info.info.x11.display, info.info.x11.window, CWBackPixel | CWBitGravity, &attributes);
#endif
}

}  // namespace Quenvel
