#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/current.h"
#include "engine/render/painter.h"

struct SDL_Window;

namespace Quenvel {

struct ScreenOptions {
    std::string title = "Quenvel";
    bool isOffscreen = false;      // also when there is no display
    Vec size{1080, 1920};          // in pixels; a window keeps this shape where the display has less room
    float scale = 1;               // makes it smaller, off-screen
    SDL_Window* window = nullptr;  // one that is open already; it goes with the screen
};

// The page, in a window or without one. It has room for 1080 x 1920 units. On a tablet it has more beside them, up to
// 3 : 4, and on a long phone above, up to 9 : 21; what is left of the window stays black.
class Screen : public Current<Screen> {
  public:
    // Whether there is anything that a window could open on.
    static bool HasDisplay();

    explicit Screen(const ScreenOptions& options = {});
    ~Screen();

    Vec Size() const;  // in units
    // Before each layout: the window may have been resized.
    void FollowWindow();
    // The same without a window. `isDragging`: other sizes will follow at once, so no textures are made for this one.
    void Resize(Vec pixels, bool isDragging = false);

    // What is painted between the two is the whole frame. Only what differs from the last one is drawn; `EndFrame` says
    // whether anything was.
    Painter& BeginFrame();
    bool EndFrame();

    SDL_Window* Window() const;  // none off-screen
    Vec ToUnits(Vec windowPoint) const;
    float PixelsPerUnit() const;

    struct Image {
        int width = 0;
        int height = 0;
        std::vector<std::uint32_t> pixels;  // 0xffRRGGBB
        std::uint32_t At(int x, int y) const { return pixels[static_cast<std::size_t>(y * width + x)]; }
    };
    Image ReadPixels() const;
    bool SavePicture(const std::string& path) const;

    // Of the last frame.
    struct Statistics {
        double milliseconds = 0;  // from `EndFrame` on
        int items = 0;
        int drawnPixels = 0;
    };
    const Statistics& LastFrame() const;
    std::size_t TextureBytes() const;

  private:
    struct Inner;
    std::unique_ptr<Inner> inner;
};

}  // namespace Quenvel
