#include "engine/render/damage.h"

#include <algorithm>
#include <cstdint>
#include <unordered_map>

namespace Quenvel {

namespace {

constexpr std::size_t maxParts = 6;

std::int64_t Pixels(const SDL_Rect& part) { return static_cast<std::int64_t>(part.w) * part.h; }

SDL_Rect Union(const SDL_Rect& a, const SDL_Rect& b) {
    SDL_Rect both;
    SDL_UnionRect(&a, &b, &both);
    return both;
}

// The number of pixels that are redrawn unnecessarily if two parts are merged.
std::int64_t Waste(const SDL_Rect& a, const SDL_Rect& b) { return Pixels(Union(a, b)) - Pixels(a) - Pixels(b); }

bool IsSame(const PaintItem& a, const PaintItem& b) { return a.id == b.id && a.content.index() == b.content.index(); }

}  // namespace

void Damage::Add(const SDL_Rect& part) {
    if (part.w <= 0 || part.h <= 0) return;
    parts.push_back(part);
    for (;;) {
        std::size_t first = 0;
        std::size_t second = 0;
        std::int64_t minWaste = parts.size() > maxParts ? INT64_MAX : 1;
        for (std::size_t a = 0; a < parts.size(); ++a)
            for (std::size_t b = a + 1; b < parts.size(); ++b)
                if (const std::int64_t waste = Waste(parts[a], parts[b]); waste < minWaste) {
                    minWaste = waste;
                    first = a;
                    second = b;
                }
        if (second == 0) return;
        parts[first] = Union(parts[first], parts[second]);
        parts.erase(parts.begin() + static_cast<std::ptrdiff_t>(second));
    }
}

const PaintItem* PreviousItems::Find(const PaintItem& item) {
    for (std::size_t looked = 0; looked < items.size(); ++looked) {
        const std::size_t at = (next + looked) % items.size();
        if (!IsSame(items[at], item)) continue;
        next = at + 1;
        return &items[at];
    }
    return nullptr;
}

void AddChanges(Damage& damage, std::span<const PaintItem> before, std::span<const PaintItem> now) {
    while (!before.empty() && !now.empty() && before.front() == now.front()) {
        before = before.subspan(1);
        now = now.subspan(1);
    }
    while (!before.empty() && !now.empty() && before.back() == now.back()) {
        before = before.first(before.size() - 1);
        now = now.first(now.size() - 1);
    }
    if (before.empty() && now.empty()) return;

    std::unordered_multimap<std::uint64_t, std::size_t> indexes;
    for (std::size_t i = 0; i < before.size(); ++i) indexes.emplace(before[i].id, i);
    std::size_t reached = 0;  // items found before this index have changed their order
    for (const PaintItem& item : now) {
        auto [found, end] = indexes.equal_range(item.id);
        while (found != end && !IsSame(before[found->second], item)) ++found;
        if (found == end) {
            damage.Add(item.area);
            continue;
        }
        const std::size_t at = found->second;
        indexes.erase(found);
        if (at >= reached && before[at] == item) {
            reached = at;
            continue;
        }
        if (const std::optional<SDL_Rect> part = FadingPart(before[at], item); part && at >= reached) {
            reached = at;
            damage.Add(*part);
            continue;
        }
        damage.Add(before[at].area);
        damage.Add(item.area);
    }
    for (const auto& [id, at] : indexes) damage.Add(before[at].area);
}

}  // namespace Quenvel
