#include "engine/render/window_ground.h"

#include <SDL2/SDL_syswm.h>

namespace Quenvel {

void MakeGroundBlack([[maybe_unused]] SDL_Window* window) {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    XSetWindowAttributes ground{};
    ground.background_pixel = 0;
    ground.bit_gravity = NorthWestGravity;
    XChangeWindowAttributes(info.info.x11.display, info.info.x11.window, CWBackPixel | CWBitGravity, &ground);
#endif
}

}  // namespace Quenvel
