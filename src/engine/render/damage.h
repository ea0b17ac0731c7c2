#pragma once

#include <span>
#include <vector>

#include "engine/render/display_list.h"

namespace Quenvel {

// The parts of the page that must be redrawn. Merges them to a few, so that little is drawn twice or unnecessarily.
class Damage {
  public:
    void Add(const SDL_Rect& part);
    const std::vector<SDL_Rect>& Parts() const { return parts; }

  private:
    std::vector<SDL_Rect> parts;
};

// Finds items of the last frame. Most items keep their order, so the search continues after the last item found.
class PreviousItems {
  public:
    explicit PreviousItems(std::span<const PaintItem> lastItems) : items(lastItems) {}
    const PaintItem* Find(const PaintItem& item);

  private:
    std::span<const PaintItem> items;
    std::size_t next = 0;
};

// Adds the parts that differ between two frames.
void AddChanges(Damage& damage, std::span<const PaintItem> before, std::span<const PaintItem> now);

}  // namespace Quenvel
