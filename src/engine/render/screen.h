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
    bool isOffscreen = false;  // also when there is no display
    float scale = 1;           // pixels to a unit, off-screen
};

// The portrait window of 1080 x 1920 units, scaled to fit; or the same without a window.
class Screen : public Current<Screen> {
  public:
    static constexpr float width = 1080;
    static constexpr float height = 1920;

    // Whether there is anything that a window could open on.
    static bool HasDisplay();

    explicit Screen(const ScreenOptions& options = {});
    ~Screen();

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
