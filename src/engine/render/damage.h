#pragma once

#include <span>
#include <vector>

#include "engine/render/display_list.h"

namespace Quenvel {

// The parts of the page to draw anew: a few, so that little is drawn twice or in vain.
class Damage {
  public:
    void Add(const SDL_Rect& part);
    const std::vector<SDL_Rect>& Parts() const { return parts; }

  private:
    std::vector<SDL_Rect> parts;
};

// Finds what stood for an item in the last frame. Most lists keep their order, so it looks at the next place first.
class ItemsBefore {
  public:
    explicit ItemsBefore(std::span<const PaintItem> lastItems) : items(lastItems) {}
    const PaintItem* Find(const PaintItem& item);

  private:
    std::span<const PaintItem> items;
    std::size_t next = 0;
};

// What differs between two frames.
void AddChanges(Damage& damage, std::span<const PaintItem> before, std::span<const PaintItem> now);

}  // namespace Quenvel
