#include "engine/render/renderer.h"

#include <algorithm>

namespace Quenvel {

Renderer::~Renderer() = default;

TexturePtr Renderer::Register(TexturePtr texture) {
    Use(*texture);
    std::erase_if(textures, [](const auto& earlier) { return earlier.expired(); });
    textures.push_back(texture);
    return texture;
}

void Renderer::DropAll() {
    for (const auto& texture : textures)
        if (const TexturePtr alive = texture.lock()) alive->Drop();
}

std::size_t Renderer::TextureBytes() const {
    std::size_t sum = 0;
    for (const auto& texture : textures)
        if (const TexturePtr alive = texture.lock()) sum += alive->Bytes();
    return sum;
}

void Renderer::DropUnused(std::size_t budget) {
    std::size_t sum = TextureBytes();
    if (sum <= budget) return;
    std::vector<TexturePtr> unused;
    for (const auto& texture : textures)
        if (const TexturePtr alive = texture.lock(); alive && !alive->IsGone() && FramesSinceUse(*alive) > 1)
            unused.push_back(alive);
    std::ranges::sort(unused, {}, [](const TexturePtr& texture) { return texture->lastUse; });
    for (const TexturePtr& texture : unused) {
        if (sum <= budget) return;
        sum -= texture->Bytes();
        texture->Drop();
    }
}

}  // namespace Quenvel
