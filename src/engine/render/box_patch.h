#pragma once

#include <vector>

#include "engine/render/painter.h"
#include "engine/render/renderer.h"

namespace Quenvel {

// A box drawn once for every size: four corners, sides and a middle that repeat.
struct BoxPatch {
    static constexpr int repeated = 64;  // how much of a side or the middle the texture holds
    TexturePtr texture;
    int left = 0;  // the corners' sizes, shadow included
    int top = 0;
    int right = 0;
    int bottom = 0;
    bool repeatsX = true;  // boxes too small for their corners, or with a gradient, are drawn at their size
    bool repeatsY = true;
    int marginLeft = 0;  // how far the shadow reaches beyond the box
    int marginTop = 0;
    int marginRight = 0;
    int marginBottom = 0;
    SDL_Point Middle() const { return {texture->width / 2, texture->height / 2}; }  // has the colour of all of it
};

// How far a box's shadow reaches, in units.
Rect WithShadow(const Rect& rect, const BoxLook& look);

// Patches by look, scale and, where it matters, size.
class BoxPatches {
  public:
    // `exact`: the whole box in one piece, to be turned.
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
