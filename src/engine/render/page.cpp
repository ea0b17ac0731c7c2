#include "engine/render/page.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <ranges>

#include "engine/render/sdl_rects.h"

namespace Quenvel {

namespace {

// The number of canvases that are kept while no group needs them, because fades and round pictures are frequent.
constexpr std::size_t lastingCanvases = 2;

// Returns true if an item must be drawn in this part. The two markers of a rounded group are only needed at its
// corners.
bool IsNeeded(const PaintItem& item, const SDL_Rect& part) {
    const GroupBegin* const begin = std::get_if<GroupBegin>(&item.content);
    const GroupEnd* const end = std::get_if<GroupEnd>(&item.content);
    const float radius = begin ? begin->radius : end ? end->radius : 0;
    if (radius <= 0) return Intersects(item.area, part);
    return std::ranges::any_of(Corners(item.area, FittingRadius(item.area, radius)),
                               [&](const SDL_Rect& corner) { return Intersects(corner, part); });
}

// Returns the index of the last item that covers the whole part. Items within a group don't count, because the page
// below the group remains visible.
std::optional<std::size_t> FindCover(std::span<const PaintItem> items, const SDL_Rect& part) {
    int groups = 0;
    for (std::size_t i = items.size(); i-- > 0;) {
        const PaintItem& item = items[i];
        if (item.Is<GroupEnd>()) groups += IsNeeded(item, part);
        if (item.Is<GroupBegin>() && groups > 0) groups -= IsNeeded(item, part);  // `items` may end within a group
        if (groups == 0 && Intersection(SolidPart(item), part) == part) return i;
    }
    return {};
}

// Rounds the blur, so that an animation needs only a few different ones.
float BlurStep(float blur) { return std::max(1.f, std::round(blur / 1.5f)) * 1.5f; }

}  // namespace

Page::Page(Renderer& used, int width, int height) : renderer(used), canvas(used.MakeCanvas(width, height)) {}

void Page::Draw(std::span<const PaintItem> items, const SDL_Rect& part) {
    currentPart = part;
    depth = 0;
    renderer.DrawInto(*canvas);

    const std::optional<std::size_t> cover = FindCover(items, part);
    if (!cover) {
        ClipTo(part);
        renderer.Fill(part, {0, 0, 0, 255}, 1);
    }
    for (const PaintItem& item : items.subspan(cover.value_or(0)))
        if (IsNeeded(item, part)) DrawItem(item);
}

bool Page::LooksSame(std::span<const PaintItem> before, std::span<const PaintItem> now, const SDL_Rect& part) {
    const auto visible = [&part](std::span<const PaintItem> items) {
        return items.subspan(FindCover(items, part).value_or(0)) |
               std::views::filter([&part](const PaintItem& item) { return IsNeeded(item, part); });
    };
    return std::ranges::equal(visible(before), visible(now), IsDrawnAlike);
}

void Page::DrawItem(const PaintItem& item) {
    opacity = item.opacity;
    ClipTo(item.clip);
    std::visit([&](const auto& content) { DrawContent(item, content); }, item.content);
}

void Page::Tidy(std::span<const PaintItem> items) {
    std::erase_if(backdrops, [&](const auto& backdrop) {
        return std::ranges::none_of(
            items, [&](const PaintItem& item) { return item.id == backdrop.first && item.Is<ShownBackdrop>(); });
    });
    for (auto& [id, backdrop] : backdrops) renderer.Use(*backdrop.texture);
    for (std::size_t i = 0; i < std::min(below.size(), lastingCanvases); ++i) renderer.Use(*below[i]);
    while (below.size() > lastingCanvases && renderer.FramesSinceUse(*below.back()) > 60) below.pop_back();
}

void Page::ClipTo(const SDL_Rect& area) { renderer.ClipTo(Intersection(area, currentPart)); }

void Page::Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, Color tint) {
    renderer.Use(texture);
    if (!texture.IsGone()) renderer.Copy(texture, from, to, {opacity, tint});
}

void Page::CopyOnto(Texture& texture, const PaintItem& item, const Rect& rect, Color tint,
                    std::span<const Vec> outline) {
    renderer.Use(texture);
    const Transform toRect{{rect.w / static_cast<float>(texture.width), 0},
                           {0, rect.h / static_cast<float>(texture.height)},
                           {rect.x, rect.y}};
    if (!texture.IsGone()) renderer.CopyTransformed(texture, item.transform * toRect, {opacity, tint}, outline);
}

// --- The page below a group ------------------------------------------------------------------------------------------

void Page::SaveBelow(const SDL_Rect& area) {
    if (below.size() <= depth) below.resize(depth + 1);
    TexturePtr& saved = below[depth++];
    if (!saved || saved->IsGone()) saved = renderer.MakeCanvas(canvas->width, canvas->height);
    renderer.Use(*saved);
    const SDL_Rect part = Intersection(area, currentPart);
    renderer.DrawInto(*saved);
    renderer.ClipTo(part);
    renderer.Copy(*canvas, part, part);
    renderer.DrawInto(*canvas);
    renderer.ClipTo(part);
}

void Page::RestoreBelow(const SDL_Rect& area, float shown) {
    const SDL_Rect part = Intersection(area, currentPart);
    renderer.ClipTo(part);
    renderer.Copy(*below[--depth], part, part, {.opacity = 1 - shown});
}

void Page::SaveCorners(const SDL_Rect& area, int radius) {
    const std::size_t depthBefore = depth;
    for (const SDL_Rect& corner : Corners(area, radius)) {
        depth = depthBefore;
        SaveBelow(corner);
    }
}

void Page::RestoreCorners(const SDL_Rect& area, int radius) {
    --depth;
    ClipTo(area);
    if (std::ranges::any_of(Corners(area, radius),
                            [&](const SDL_Rect& corner) { return Intersects(corner, currentPart); }))
        renderer.CopyCorners(*below[depth], area, radius);
}

void Page::DrawContent(const PaintItem& item, const GroupBegin& group) {
    if (group.radius > 0)
        SaveCorners(item.area, FittingRadius(item.area, group.radius));
    else
        SaveBelow(item.area);
}

void Page::DrawContent(const PaintItem& item, const GroupEnd& group) {
    if (group.radius > 0)
        RestoreCorners(item.area, FittingRadius(item.area, group.radius));
    else
        RestoreBelow(item.area, item.opacity);
}

TexturePtr Page::CopyBlurred(int blur) {
    // Blur a smaller copy, which is scaled up when it is drawn.
    const int factor = std::clamp(blur / 2, 1, 4);
    Pixels pixels = renderer.ReadScaledDown(*canvas, factor);
    pixels.isOpaque = true;
    BlurPixels(pixels, std::max(1, (blur + factor / 2) / factor));
    return renderer.Upload(std::move(pixels));
}

bool Page::HasBackdrop(const PaintItem& item) const {
    const auto found = backdrops.find(item.id);
    return found != backdrops.end() && !found->second.texture->IsGone() &&
           found->second.blur == BlurStep(std::get<ShownBackdrop>(item.content).blur);
}

void Page::TakeBackdrop(const PaintItem& item) {
    const float blur = BlurStep(std::get<ShownBackdrop>(item.content).blur);
    backdrops[item.id] = {CopyBlurred(Round(blur * item.transform.Scale())), blur};
}

void Page::DrawContent(const PaintItem& item, const ShownBackdrop&) {
    Texture& texture = *backdrops.at(item.id).texture;
    ClipTo(item.area);
    Copy(texture, {0, 0, texture.width, texture.height}, Area());
}

}  // namespace Quenvel
