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

// An image to copy from or to draw into. Its content is dropped together with the renderer or when memory is short, so
// its owner must be able to create it again.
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

struct CopyOptions {
    float opacity = 1;
    Color tint;  // multiplied with the colors of the texture
};

// Copies textures and fills areas. It uses SDL's renderer if there is a GPU and otherwise Cairo, which is several times
// as fast as SDL without a GPU.
class Renderer : public Current<Renderer> {
  public:
    virtual ~Renderer();

    virtual TexturePtr Upload(Pixels pixels) = 0;
    // Creates a texture. `draw` may be called later and on another thread, but before the texture is shown.
    virtual TexturePtr Draw(int width, int height, DrawingFunction draw) {
        return Upload(DrawPixels(width, height, draw));
    }
    // The same for text. A single thread draws all texts, because threads would wait for each other's fonts.
    virtual TexturePtr DrawText(int width, int height, DrawingFunction draw) {
        return Draw(width, height, std::move(draw));
    }
    virtual TexturePtr MakeCanvas(int width, int height) = 0;
    // Prepares for several canvases of the same size that will be created soon: width, height, count.
    virtual void ExpectCanvases(int, int, int) {}

    // Sets the canvas for the next calls. Copies from another canvas must keep their position, because the renderer may
    // draw all canvases strip by strip.
    virtual void DrawInto(Texture& canvas) = 0;
    virtual void ClipTo(const SDL_Rect& area) = 0;
    virtual void Fill(const SDL_Rect& area, Color color, float opacity) = 0;
    // Fills the area with the color of one pixel of a texture.
    virtual void FillWithPixel(const SDL_Rect& area, Texture& texture, SDL_Point pixel, float opacity) = 0;
    virtual void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, const CopyOptions& options = {}) = 0;
    // `transform` maps pixels of the texture to pixels of the canvas. With an outline, only the part inside it is
    // copied; the outline is convex and in pixels of the texture.
    virtual void CopyTransformed(Texture& texture, const Transform& transform, const CopyOptions& options,
                                 std::span<const Vec> outline = {}) = 0;
    // Copies the parts of an area that are outside its rounded corners to the same position.
    virtual void CopyCorners(Texture& canvas, const SDL_Rect& area, int radius) = 0;
    // Completes all pending drawing.
    virtual void Finish() {}
    virtual Pixels Read(Texture& canvas) = 0;
    // Reads the canvas scaled down: each pixel is the mean of `factor` x `factor` pixels.
    virtual Pixels ReadScaledDown(Texture& canvas, int factor) = 0;

    // Shows a canvas in the window without scaling it. `changed` are the parts that differ from the last call.
    virtual void Present(Texture& canvas, SDL_Point corner, std::span<const SDL_Rect> changed) = 0;
    virtual SDL_Point WindowSize() = 0;  // in pixels

    void Use(Texture& texture) const { texture.lastUse = frame; }
    std::uint64_t FramesSinceUse(const Texture& texture) const { return frame - texture.lastUse; }
    void NextFrame() { ++frame; }
    // Drops the least recently used textures until the others fit into the budget, in bytes.
    void DropUnused(std::size_t budget);
    void DropAll();
    std::size_t TextureBytes() const;

  protected:
    TexturePtr Register(TexturePtr texture);

  private:
    std::vector<std::weak_ptr<Texture>> textures;
    std::uint64_t frame = 1;
};

// The window may be nullptr.
std::unique_ptr<Renderer> MakeCairoRenderer(SDL_Window* window);
// Returns nullptr if there is no GPU.
std::unique_ptr<Renderer> MakeGpuRenderer(SDL_Window* window);

}  // namespace Quenvel
