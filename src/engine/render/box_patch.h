#pragma once

#include <vector>

#include "engine/render/painter.h"
#include "engine/render/renderer.h"

namespace Quenvel {

// A texture for boxes of any size: it has the four corners, and parts of the sides and the middle that are repeated.
struct BoxPatch {
    static constexpr int repeated = 64;  // length of the repeated parts, in pixels of the texture
    TexturePtr texture;
    int left = 0;  // sizes of the corners, including the shadow
    int top = 0;
    int right = 0;
    int bottom = 0;
    bool repeatsX = true;  // false if the texture has the exact size: for small boxes and gradients
    bool repeatsY = true;
    int marginLeft = 0;  // how far the shadow reaches beyond the box
    int marginTop = 0;
    int marginRight = 0;
    int marginBottom = 0;
    SDL_Point Middle() const { return {texture->width / 2, texture->height / 2}; }  // has the color of the middle
};

// Returns the area of a box together with its shadow, in units.
Rect WithShadow(const Rect& rect, const BoxLook& look);

// A cache of patches by look and scale, and by size if they don't repeat.
class BoxPatches {
  public:
    // `exact`: the texture has the whole box in one piece, which can be rotated.
    const BoxPatch& Get(const BoxLook& look, float scale, int width, int height, bool exact = false);

  private:
    struct Entry {
        BoxLook look;
        float scale;
        int width;  // 0: any
        int height;
        BoxPatch patch;
    };
    std::vector<Entry> entries;
};

}  // namespace Quenvel
