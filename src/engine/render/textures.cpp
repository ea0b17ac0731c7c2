#include "engine/render/textures.h"

#include <spdlog/spdlog.h>

#include <algorithm>

namespace Quenvel {

void Texture::Drop() {
    if (handle) SDL_DestroyTexture(handle);
    handle = nullptr;
}

Textures::~Textures() {
    for (const auto& texture : all)
        if (const TexturePtr alive = texture.lock()) alive->Drop();
}

TexturePtr Textures::Make(int width, int height, bool isOpaque, int access) {
    const auto texture = std::make_shared<Texture>();
    const auto format = isOpaque ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888;
    texture->handle = SDL_CreateTexture(renderer, format, access, width, height);
    if (!texture->handle) {
        spdlog::error("No texture of {} x {}: {}", width, height, SDL_GetError());
        return texture;
    }
    texture->width = width;
    texture->height = height;
    texture->isOpaque = isOpaque;
    texture->lastUse = now;
    SDL_SetTextureBlendMode(texture->handle, isOpaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture->handle, SDL_ScaleModeLinear);
    std::erase_if(all, [](const auto& earlier) { return earlier.expired(); });
    all.push_back(texture);
    return texture;
}

TexturePtr Textures::Upload(const Pixels& pixels) {
    const TexturePtr texture = Make(pixels.width, pixels.height, pixels.isOpaque, SDL_TEXTUREACCESS_STATIC);
    if (texture->handle) SDL_UpdateTexture(texture->handle, nullptr, pixels.data.get(), pixels.width * 4);
    return texture;
}

TexturePtr Textures::MakeCanvas(int width, int height, bool isOpaque) {
    return Make(width, height, isOpaque, SDL_TEXTUREACCESS_TARGET);
}

std::size_t Textures::Bytes() const {
    std::size_t sum = 0;
    for (const auto& texture : all)
        if (const TexturePtr alive = texture.lock()) sum += alive->Bytes();
    return sum;
}

void Textures::DropUnused(std::size_t budget) {
    ++now;
    std::size_t sum = Bytes();
    if (sum <= budget) return;
    std::vector<TexturePtr> unused;
    for (const auto& texture : all)
        if (const TexturePtr alive = texture.lock(); alive && alive->handle && alive->lastUse + 1 < now)
            unused.push_back(alive);
    std::ranges::sort(unused, {}, [](const TexturePtr& texture) { return texture->lastUse; });
    for (const TexturePtr& texture : unused) {
        if (sum <= budget) return;
        sum -= texture->Bytes();
        texture->Drop();
    }
}

}  // namespace Quenvel
