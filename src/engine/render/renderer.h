#pragma once

#include <SDL2/SDL_rect.h>

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/current.h"
#include "engine/render/pixels.h"
#include "engine/render/transform.h"

struct SDL_Window;

namespace Quenvel {

// Something to copy from or to draw into. It is gone when the renderer goes or memory is short: whoever keeps one can
// make it again.
class Texture {
  public:
    Texture(int w, int h, bool opaque) : width(w), height(h), isOpaque(opaque) {}
    virtual ~Texture() = default;
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    virtual void Drop() = 0;
    virtual bool IsGone() const = 0;
    std::size_t Bytes() const {
        return IsGone() ? 0 : static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
    }

    const int width;
    const int height;
    const bool isOpaque;
    std::uint64_t lastUse = 0;
};
using TexturePtr = std::shared_ptr<Texture>;

// How a texture is copied.
struct Ink {
    float opacity = 1;
    Color tint;  // its colours are multiplied by this
};

// Copies pictures and fills areas: with a GPU through SDL's renderer, without one through Cairo, which is several times
// as fast as what SDL does then.
class Renderer : public Current<Renderer> {
  public:
    virtual ~Renderer();

    virtual TexturePtr Upload(Pixels pixels) = 0;
    // Draws a texture before anybody sees it: later, perhaps, and on another thread.
    virtual TexturePtr Draw(int width, int height, DrawingFunction draw) {
        return Upload(DrawPixels(width, height, draw));
    }
    // Threads that draw letters wait for each other's fonts: one draws them all.
    virtual TexturePtr DrawLetters(int width, int height, DrawingFunction draw) {
        return Draw(width, height, std::move(draw));
    }
    virtual TexturePtr MakeCanvas(int width, int height) = 0;
    // Says how many canvases of a size will soon be made.
    virtual void ExpectCanvases(int, int, int) {}

    // What one canvas gives another comes to the same place in it.
    virtual void DrawInto(Texture& canvas) = 0;
    virtual void ClipTo(const SDL_Rect& area) = 0;
    virtual void Fill(const SDL_Rect& area, Color color, float opacity) = 0;
    // With the colour that a texture has at some place.
    virtual void FillLike(const SDL_Rect& area, Texture& texture, SDL_Point place, float opacity) = 0;
    virtual void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, const Ink& ink = {}) = 0;
    // From the texture's pixels to the canvas's. An outline, in the texture's pixels and convex, cuts off the rest.
    virtual void CopyTurned(Texture& texture, const Transform& place, const Ink& ink,
                            std::span<const Vec> outline = {}) = 0;
    // Copies to the same place what lies in an area's corners outside their curves.
    virtual void CopyCorners(Texture& canvas, const SDL_Rect& area, int radius) = 0;
    // Whoever wants to know how long drawing takes waits for its end.
    virtual void Finish() {}
    virtual Pixels Read(Texture& canvas) = 0;
    // At a part of its size: each pixel is the mean of `factor` squared.
    virtual Pixels ReadSmaller(Texture& canvas, int factor) = 0;

    // Shows a canvas in the window, at its own size. `changed` says what differs from the last time.
    virtual void Present(Texture& canvas, SDL_Point place, std::span<const SDL_Rect> changed) = 0;
    virtual SDL_Point WindowSize() = 0;  // in pixels

    void Use(Texture& texture) const { texture.lastUse = frame; }
    std::uint64_t FramesSinceUse(const Texture& texture) const { return frame - texture.lastUse; }
    void NextFrame() { ++frame; }
    // Above the budget, textures go that are unused for the longest time.
    void DropUnused(std::size_t budget);
    void DropAll();
    std::size_t TextureBytes() const;

  protected:
    TexturePtr Remember(TexturePtr texture);

  private:
    std::vector<std::weak_ptr<Texture>> textures;
    std::uint64_t frame = 1;
};

// The window may be none.
std::unique_ptr<Renderer> MakeCairoRenderer(SDL_Window* window);
// None when there is no GPU.
std::unique_ptr<Renderer> MakeGpuRenderer(SDL_Window* window);

}  // namespace Quenvel
