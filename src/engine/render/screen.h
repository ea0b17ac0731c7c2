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
    bool isOffscreen = false;      // always the case without a display
    Vec size{1080, 1920};          // in pixels; a window is scaled down to fit the display
    float scale = 1;               // scales the size, only off-screen
    SDL_Window* window = nullptr;  // an open window to use; the screen destroys it
};

// Shows the page, in a window or off-screen. The page has at least 1080 x 1920 units. It is wider on a tablet, up to
// 3 : 4, and higher on a long phone, up to 9 : 21. The rest of the window is black.
class Screen : public Current<Screen> {
  public:
    // Whether there is a display for a window.
    static bool HasDisplay();

    explicit Screen(const ScreenOptions& options = {});
    ~Screen();

    Vec Size() const;  // in units
    // Adapts the page to the size of the window. Called before each layout.
    void FollowWindow();
    // Changes the size off-screen. `isDragging`: further sizes will follow, so no textures are created for this one.
    void Resize(Vec pixels, bool isDragging = false);

    // The whole frame is painted between these two calls. Only changes since the last frame are drawn. `EndFrame`
    // returns false if there were none. With `waitsForPictures`, it also returns false and keeps the last frame while a
    // picture is still loading.
    Painter& BeginFrame();
    bool EndFrame(bool waitsForPictures = false);

    SDL_Window* Window() const;  // nullptr off-screen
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

    // About the last frame.
    struct Statistics {
        double milliseconds = 0;  // the duration of `EndFrame`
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
