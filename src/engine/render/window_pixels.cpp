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
        // Otherwise, SDL loads OpenGL in the first frame just to ask for its vendor, which takes 0.2 seconds.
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
// SDL allocates new memory for each size of the window. The first access to it, here and in the X server, takes too
// long for a frame and would happen all the time while the window is being resized. This class uses the same memory for
// all sizes.
class SharedPixels final : public WindowPixels {
  public:
    SharedPixels(SDL_Window* shown, const SDL_SysWMinfo& info)
        : window(shown), display(info.info.x11.display), target(info.info.x11.window) {
        XWindowAttributes attributes{};
        if (!XShmQueryExtension(display) || !XGetWindowAttributes(display, target, &attributes) ||
            attributes.depth != 24 || attributes.visual->red_mask != 0xff0000 || attributes.visual->blue_mask != 0xff)
            return;
        pen = XCreateGC(display, target, 0, nullptr);
        image = XShmCreateImage(display, attributes.visual, 24, ZPixmap, nullptr, &memory, 1, 1);
        Reserve(static_cast<std::size_t>(WidthOfScreen(attributes.screen)) *
                static_cast<std::size_t>(HeightOfScreen(attributes.screen)));
        if (!SharedPixels::Get()) return;
        // The server accesses the memory for the first time while the game prepares its first frame.
        SharedPixels::Show(std::array{SDL_Rect{0, 0, surface->w, surface->h}});
    }
    ~SharedPixels() override {
        Release();
        if (image) XDestroyImage(image);
        if (pen) XFreeGC(display, pen);
    }

    bool IsUsable() const { return capacity > 0; }

    SDL_Surface* Get() override {
        XSync(display, False);  // the server may still be reading the last frame
        int w = 0;
        int h = 0;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        if (surface && surface->w == w && surface->h == h) return surface;
        const std::size_t needed = static_cast<std::size_t>(w) * static_cast<std::size_t>(h);
        if (needed > capacity) Reserve(needed);
        SDL_FreeSurface(std::exchange(surface, nullptr));
        if (capacity < needed) return nullptr;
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
    // Reserves nothing if the X server can't access the memory of this machine.
    void Reserve(std::size_t pixels) {
        Release();
        memory.shmid = shmget(IPC_PRIVATE, pixels * 4, IPC_CREAT | 0600);
        if (memory.shmid < 0) return;
        void* const address = shmat(memory.shmid, nullptr, 0);
        if (address != reinterpret_cast<void*>(-1)) {
            memory.shmaddr = image->data = static_cast<char*>(address);
            static bool isRefused;
            isRefused = false;
            XSync(display, False);
            const auto previousHandler = XSetErrorHandler([](Display*, XErrorEvent*) { return isRefused = true, 0; });
            XShmAttach(display, &memory);
            XSync(display, False);
            XSetErrorHandler(previousHandler);
            if (isRefused)
                shmdt(address);
            else
                capacity = pixels;
        }
        shmctl(memory.shmid, IPC_RMID, nullptr);  // it is freed when nobody uses it any more
    }
    void Release() {
        SDL_FreeSurface(std::exchange(surface, nullptr));
        if (std::exchange(capacity, 0) == 0) return;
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
    std::size_t capacity = 0;  // pixels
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
