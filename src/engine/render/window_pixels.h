#pragma once

#include <memory>
#include <span>

struct SDL_Rect;
struct SDL_Surface;
struct SDL_Window;

namespace Quenvel {

// The pixels of a window without a GPU.
class WindowPixels {
  public:
    static std::unique_ptr<WindowPixels> Of(SDL_Window* window);
    virtual ~WindowPixels() = default;

    // Returns memory to write to, with the size of the window. It is valid until that size changes. Returns nullptr if
    // nothing can be shown.
    virtual SDL_Surface* Get() = 0;
    virtual void Show(std::span<const SDL_Rect> areas) = 0;
};

}  // namespace Quenvel
