#pragma once

#include <SDL2/SDL_render.h>

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/current.h"
#include "engine/render/pixels.h"

namespace Quenvel {

// Pixels where the renderer can copy them from. `handle` is none once the screen is gone or memory was needed: whoever
// keeps a texture can make it again.
struct Texture {
    SDL_Texture* handle = nullptr;
    int width = 0;
    int height = 0;
    bool isOpaque = false;
    std::uint64_t lastUse = 0;

    Texture() = default;
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture() { Drop(); }
    void Drop();
    std::size_t Bytes() const {
        return handle ? static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4 : 0;
    }
};
using TexturePtr = std::shared_ptr<Texture>;

class Textures : public Current<Textures> {
  public:
    explicit Textures(SDL_Renderer* target) : renderer(target) {}
    ~Textures();

    TexturePtr Upload(const Pixels& pixels);
    // Something to draw into, opaque.
    TexturePtr MakeCanvas(int width, int height, bool isOpaque = true);

    // Says that the texture is needed in this frame.
    SDL_Texture* Use(Texture& texture) {
        texture.lastUse = now;
        return texture.handle;
    }
    std::uint64_t FramesSinceUse(const Texture& texture) const { return now - texture.lastUse; }
    // Once a frame. Above the budget, those unused for the longest time go first.
    void DropUnused(std::size_t budget);
    std::size_t Bytes() const;

  private:
    TexturePtr Make(int width, int height, bool isOpaque, int access);
    SDL_Renderer* renderer;
    std::vector<std::weak_ptr<Texture>> all;
    std::uint64_t now = 1;
};

}  // namespace Quenvel
