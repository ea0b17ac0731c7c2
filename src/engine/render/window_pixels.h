#pragma once

#include <memory>
#include <span>

struct SDL_Rect;
struct SDL_Surface;
struct SDL_Window;

namespace Quenvel {

// What a window shows when there is no GPU: memory to write to.
class WindowPixels {
  public:
    static std::unique_ptr<WindowPixels> Of(SDL_Window* window);
    virtual ~WindowPixels() = default;

    // At the window's size, until it has another. None: nothing can be shown.
    virtual SDL_Surface* Get() = 0;
    virtual void Show(std::span<const SDL_Rect> areas) = 0;
};

}  // namespace Quenvel
