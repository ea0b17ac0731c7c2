#include "engine/render/window_pixels.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>

#include <array>
#include <utility>

#ifdef SDL_VIDEO_DRIVER_X11
#include <X11/Xutil.h>
#include <X11/extensions/XShm.h>
#include <sys/ipc.h>
#include <sys/shm.h>
#endif

namespace Quenvel {

namespace {

class SdlPixels final : public WindowPixels {
  public:
    explicit SdlPixels(SDL_Window* shown) : window(shown) {
        // Else the first frame loads OpenGL, only to ask whose it is: a fifth of a second.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    }
    SDL_Surface* Get() override { return SDL_GetWindowSurface(window); }
    void Show(std::span<const SDL_Rect> areas) override {
        SDL_UpdateWindowSurfaceRects(window, areas.data(), static_cast<int>(areas.size()));
    }

  private:
    SDL_Window* const window;
};

#ifdef SDL_VIDEO_DRIVER_X11
// SDL takes fresh memory for each size of the window. Its first touch, here and in the X server, takes longer than a
// frame may, again and again while somebody pulls at the window. This is one piece of memory for all sizes.
class SharedPixels final : public WindowPixels {
  public:
    SharedPixels(SDL_Window* shown, const SDL_SysWMinfo& info)
        : window(shown), display(info.info.x11.display), target(info.info.x11.window) {
        XWindowAttributes its{};
        if (!XShmQueryExtension(display) || !XGetWindowAttributes(display, target, &its) || its.depth != 24 ||
            its.visual->red_mask != 0xff0000 || its.visual->blue_mask != 0xff)
            return;
        pen = XCreateGC(display, target, 0, nullptr);
        image = XShmCreateImage(display, its.visual, 24, ZPixmap, nullptr, &memory, 1, 1);
        Reserve(static_cast<std::size_t>(WidthOfScreen(its.screen)) *
                static_cast<std::size_t>(HeightOfScreen(its.screen)));
        if (!SharedPixels::Get()) return;
        // The server touches it for the first time while the game makes its first frame.
        SharedPixels::Show(std::array{SDL_Rect{0, 0, surface->w, surface->h}});
    }
    ~SharedPixels() override {
        Release();
        if (image) XDestroyImage(image);
        if (pen) XFreeGC(display, pen);
    }

    bool IsUsable() const { return room > 0; }

    SDL_Surface* Get() override {
        XSync(display, False);  // the server may still read what was shown last
        int w = 0;
        int h = 0;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        if (surface && surface->w == w && surface->h == h) return surface;
        const std::size_t needed = static_cast<std::size_t>(w) * static_cast<std::size_t>(h);
        if (needed > room) Reserve(needed);
        SDL_FreeSurface(std::exchange(surface, nullptr));
        if (room < needed) return nullptr;
        surface = SDL_CreateRGBSurfaceWithFormatFrom(memory.shmaddr, w, h, 32, w * 4, SDL_PIXELFORMAT_RGB888);
        image->width = w;
        image->height = h;
        image->bytes_per_line = w * 4;
        return surface;
    }

    void Show(std::span<const SDL_Rect> areas) override {
        for (const SDL_Rect& part : areas)
            XShmPutImage(display, target, pen, image, part.x, part.y, part.x, part.y, static_cast<unsigned>(part.w),
                         static_cast<unsigned>(part.h), False);
        XFlush(display);
    }

  private:
    // Nothing is reserved where the X server can't reach this machine's memory.
    void Reserve(std::size_t pixels) {
        Release();
        memory.shmid = shmget(IPC_PRIVATE, pixels * 4, IPC_CREAT | 0600);
        if (memory.shmid < 0) return;
        void* const place = shmat(memory.shmid, nullptr, 0);
        if (place != reinterpret_cast<void*>(-1)) {
            memory.shmaddr = image->data = static_cast<char*>(place);
            static bool isRefused;
            isRefused = false;
            XSync(display, False);
            const auto former = XSetErrorHandler([](Display*, XErrorEvent*) { return isRefused = true, 0; });
            XShmAttach(display, &memory);
            XSync(display, False);
            XSetErrorHandler(former);
            if (isRefused)
                shmdt(place);
            else
                room = pixels;
        }
        shmctl(memory.shmid, IPC_RMID, nullptr);  // it goes with the last who uses it
    }
    void Release() {
        SDL_FreeSurface(std::exchange(surface, nullptr));
        if (std::exchange(room, 0) == 0) return;
        XShmDetach(display, &memory);
        XSync(display, False);
        shmdt(memory.shmaddr);
    }

    SDL_Window* const window;
    Display* const display;
    const Window target;
    GC pen = nullptr;
    XImage* image = nullptr;
    XShmSegmentInfo memory{};
    std::size_t room = 0;  // pixels
    SDL_Surface* surface = nullptr;
};
#endif

}  // namespace

std::unique_ptr<WindowPixels> WindowPixels::Of(SDL_Window* window) {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (SDL_GetWindowWMInfo(window, &info) && info.subsystem == SDL_SYSWM_X11)
        if (auto shared = std::make_unique<SharedPixels>(window, info); shared->IsUsable()) return shared;
#endif
    return std::make_unique<SdlPixels>(window);
}

}  // namespace Quenvel
