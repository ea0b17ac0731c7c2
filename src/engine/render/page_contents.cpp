#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/render/page.h"
#include "engine/render/pango_text.h"
#include "engine/render/sdl_rects.h"

// Draws boxes, texts and pictures.

namespace Quenvel {

namespace {

// Returns the area that a part of a picture covers, in units. The part is in pixels of this version.
Rect AreaOf(const LoadedPicture::Version& version, const SDL_Rect& part, const PictureLook& look, const Rect& frame) {
    const Vec scale = ScaleToFit(version.size, look.view, {frame.w, frame.h}, look.fit);
    const Rect view = look.view.IsEmpty() ? Rect{0, 0, version.size.x, version.size.y} : look.view;
    const Vec start{frame.x + (frame.w - view.w * scale.x) * look.focus.x - view.x * scale.x,
                    frame.y + (frame.h - view.h * scale.y) * look.focus.y - view.y * scale.y};
    const Vec pixel{version.size.x * scale.x / static_cast<float>(version.width),
                    version.size.y * scale.y / static_cast<float>(version.height)};
    return {start.x + static_cast<float>(part.x) * pixel.x, start.y + static_cast<float>(part.y) * pixel.y,
            static_cast<float>(part.w) * pixel.x, static_cast<float>(part.h) * pixel.y};
}
Rect AreaOf(const LoadedPicture::Version& version, const PictureLook& look, const Rect& frame) {
    return AreaOf(version, version.part, look, frame);
}

// Returns the pixels that a part of a picture may change. `DrawVersion` can enlarge a picture by a pixel.
SDL_Rect DrawnArea(const PaintItem& item, const LoadedPicture::Version& version, const SDL_Rect& part) {
    const PictureLook& look = std::get<ShownPicture>(item.content).look;
    return Shrunk(item.transform.Area(AreaOf(version, part, look, item.rect)), -1);
}

PictureLook WithoutFade(PictureLook look) {
    if (look.effect != PictureEffect::None && look.effect != PictureEffect::CrossFade) return look;
    look.effect = PictureEffect::None;
    look.strength = 0;
    look.other = nullptr;
    return look;
}

Rect FilledPart(const PictureLook& look, Rect frame) {
    if (look.fillsUpwards) frame.y += frame.h * (1 - look.filledPart);
    (look.fillsUpwards ? frame.h : frame.w) *= look.filledPart;
    return frame;
}

// Returns the outline of the visible part of a rotated picture, in pixels of the texture. Empty if all of it is
// visible.
std::vector<Vec> OutlineOf(const PictureLook& look, const Rect& frame, const Rect& target, const Texture& texture) {
    const Rect visible = FilledPart(look, frame).Intersection(target);
    if (look.radius <= 0 && visible == target) return {};
    constexpr int steps = 8;  // of each corner
    const float radius = std::min({look.radius, frame.w / 2, frame.h / 2});
    std::vector<Vec> points;
    for (int i = 0; i < 4 * steps; ++i) {
        const int corner = i / steps;
        const Vec middle{corner == 0 || corner == 3 ? frame.x + frame.w - radius : frame.x + radius,
                         corner < 2 ? frame.y + frame.h - radius : frame.y + radius};
        const float angle =
            (static_cast<float>(corner) + static_cast<float>(i % steps) / (steps - 1)) * std::numbers::pi_v<float> / 2;
        const Vec point = middle + Vec{std::cos(angle), std::sin(angle)} * radius;
        points.push_back({(std::clamp(point.x, visible.x, visible.x + std::max(0.f, visible.w)) - target.x) *
                              static_cast<float>(texture.width) / target.w,
                          (std::clamp(point.y, visible.y, visible.y + std::max(0.f, visible.h)) - target.y) *
                              static_cast<float>(texture.height) / target.h});
    }
    return points;
}

Color TintOf(const PictureLook& look) {
    if (look.effect != PictureEffect::Darken && look.effect != PictureEffect::Tint) return look.tint;
    const Color effect = Color::Between({}, look.effectColor, look.strength);
    const auto product = [](int a, int b) { return static_cast<std::uint8_t>(a * b / 255); };
    return {product(look.tint.r, effect.r), product(look.tint.g, effect.g), product(look.tint.b, effect.b)};
}

// The division of a box's texture along one axis: two corners and the repeated part between them, or a single part.
struct Division {
    std::array<int, 4> from;
    std::array<int, 4> to;
    int parts;
};

Division Divide(bool repeats, int first, int last, int size, int start, int end, float stretch) {
    if (!repeats) return {{0, size}, {start, end}, 1};
    const auto grown = [stretch](int pixels) { return Round(static_cast<float>(pixels) * stretch); };
    return {{0, first, size - last, size}, {start, start + grown(first), end - grown(last), end}, 3};
}

}  // namespace

SDL_Rect SolidPart(const PaintItem& item) {
    constexpr SDL_Rect none{0, 0, 0, 0};
    if (item.opacity < 1 || !item.transform.IsUpright()) return none;
    const SDL_Rect area = Intersection(item.transform.Area(item.rect), item.clip);
    const float scale = item.transform.Scale();
    // The largest square inside a circle leaves out 0.3 of the radius on each side.
    const auto withoutCorners = [&](float radius, float border) {
        return Intersection(Shrunk(item.transform.Area(item.rect), RoundUp((radius * 0.3f + border) * scale)), area);
    };
    if (const auto* box = std::get_if<BoxLook>(&item.content)) {
        if (box->fill.a < 255 || (box->fillBelow.a > 0 && box->fillBelow.a < 255)) return none;
        SDL_Rect solid = withoutCorners(box->radius, box->borderWidth);
        solid.h -= RoundUp(box->edgeHeight * scale);
        return solid;
    }
    if (const auto* shown = std::get_if<ShownPicture>(&item.content)) {
        SDL_Rect solid = withoutCorners(shown->look.radius, 0);
        if (!shown->version || shown->look.filledPart < 1) return none;
        for (const LoadedPicture::VersionPtr& version : {shown->version, shown->other}) {
            if (!version) continue;
            if (!version->IsOpaque()) return none;
            solid = Intersection(solid, item.transform.Area(AreaOf(*version, shown->look, item.rect)));
        }
        return solid;
    }
    return item.Is<ShownBackdrop>() ? area : none;
}

SDL_Rect VisiblePart(const PaintItem& item) {
    const ShownPicture& shown = std::get<ShownPicture>(item.content);
    SDL_Rect visible{0, 0, 0, 0};
    for (const LoadedPicture::VersionPtr& version : {shown.version, shown.other}) {
        if (!version) continue;
        const SDL_Rect drawn = DrawnArea(item, *version, version->part);
        SDL_UnionRect(&visible, &drawn, &visible);
    }
    return Intersection(visible, item.area);
}

bool IsDrawnAlike(const PaintItem& before, const PaintItem& now) {
    if (before == now) return true;
    PaintItem moved = before;
    moved.transform = now.transform;
    moved.rect = now.rect;
    const auto* const shown = std::get_if<ShownPicture>(&now.content);
    const bool isOnWholePixels = now.Is<BoxLook>() || (shown && shown->version && !shown->other);
    if (!isOnWholePixels || !(moved == now) || !before.transform.IsUpright() || !now.transform.IsUpright())
        return false;
    // At rest, a box is drawn more exactly than while it is stretched.
    const auto isStretched = [](const PaintItem& item) {
        return item.transform.right.x != item.textureScale || item.transform.down.y != item.textureScale;
    };
    const auto isSame = [&](const Rect& earlier, const Rect& rect) {
        return before.transform.Area(earlier) == now.transform.Area(rect);
    };
    return isStretched(before) == isStretched(now) && isSame(before.rect, now.rect) &&
           (!shown ||
            isSame(AreaOf(*shown->version, shown->look, before.rect), AreaOf(*shown->version, shown->look, now.rect)));
}

std::optional<SDL_Rect> FadingPart(const PaintItem& before, const PaintItem& now) {
    const auto* const earlier = std::get_if<ShownPicture>(&before.content);
    const auto* const shown = std::get_if<ShownPicture>(&now.content);
    if (!earlier || !shown || !earlier->version || !shown->version || earlier->version->tileHashes.empty() ||
        WithoutFade(earlier->look) != WithoutFade(shown->look))
        return {};
    PaintItem same = before;
    same.content = now.content;
    if (!(same == now)) return {};

    const LoadedPicture::Version& first = *earlier->version;
    SDL_Rect changed{0, 0, 0, 0};
    for (const LoadedPicture::VersionPtr& next : {earlier->other, shown->version, shown->other}) {
        if (!next || next == earlier->version) continue;
        if (next->part != first.part || next->request != first.request || next->tileHashes.empty()) return {};
        for (std::size_t i = 0; i < first.tileHashes.size(); ++i) {
            if (next->tileHashes[i] == first.tileHashes[i]) continue;
            const SDL_Rect tile = first.Tile(i);
            SDL_UnionRect(&changed, &tile, &changed);
        }
    }
    return Intersection(DrawnArea(now, first, changed), now.area);
}

void Page::DrawContent(const PaintItem& item, const BoxLook& look) {
    const float scale = item.textureScale;
    const int restingWidth = std::max(1, Round(item.rect.w * scale));
    const int restingHeight = std::max(1, Round(item.rect.h * scale));
    if (!item.transform.IsUpright()) {
        const BoxPatch& patch = patches.Get(look, scale, restingWidth, restingHeight, true);
        const Texture& texture = *patch.texture;
        CopyOnto(*patch.texture, item,
                 {item.rect.x - static_cast<float>(patch.marginLeft) / scale,
                  item.rect.y - static_cast<float>(patch.marginTop) / scale, static_cast<float>(texture.width) / scale,
                  static_cast<float>(texture.height) / scale});
        return;
    }
    const SDL_Rect box = item.transform.Area(item.rect);
    const float stretchX = item.transform.right.x / scale;
    const float stretchY = item.transform.down.y / scale;
    const bool isResting = stretchX == 1 && stretchY == 1;
    const BoxPatch& patch =
        isResting ? patches.Get(look, scale, box.w, box.h) : patches.Get(look, scale, restingWidth, restingHeight);
    Texture& texture = *patch.texture;
    const auto margin = [](int pixels, float stretch) { return Round(static_cast<float>(pixels) * stretch); };
    const Division x =
        Divide(patch.repeatsX, patch.left, patch.right, texture.width, box.x - margin(patch.marginLeft, stretchX),
               box.x + box.w + margin(patch.marginRight, stretchX), stretchX);
    const Division y =
        Divide(patch.repeatsY, patch.top, patch.bottom, texture.height, box.y - margin(patch.marginTop, stretchY),
               box.y + box.h + margin(patch.marginBottom, stretchY), stretchY);
    for (std::size_t row = 0; row < static_cast<std::size_t>(y.parts); ++row)
        for (std::size_t column = 0; column < static_cast<std::size_t>(x.parts); ++column) {
            const SDL_Rect from{x.from[column], y.from[row], x.from[column + 1] - x.from[column],
                                y.from[row + 1] - y.from[row]};
            const SDL_Rect to{x.to[column], y.to[row], x.to[column + 1] - x.to[column], y.to[row + 1] - y.to[row]};
            if (!Intersects(to, currentPart)) continue;
            if (row == 1 && column == 1) {
                renderer.FillWithPixel(to, texture, patch.Middle(), opacity);
            } else if (!isResting) {
                Copy(texture, from, to);
            } else {
                for (int top = 0; top < to.h; top += from.h)
                    for (int left = 0; left < to.w; left += from.w) {
                        const int w = std::min(from.w, to.w - left);
                        const int h = std::min(from.h, to.h - top);
                        Copy(texture, {from.x, from.y, w, h}, {to.x + left, to.y + top, w, h});
                    }
            }
        }
}

void Page::DrawContent(const PaintItem& item, const ShownText& shown) {
    const auto& text = static_cast<const PangoText&>(*shown.text);
    const PangoText::Drawing& drawing = text.Draw(item.textureScale, shown.color);
    Texture& texture = *drawing.texture;
    const Vec corner = text.CornerIn(item.rect);
    const float unit = 1 / item.textureScale;
    const auto toUnits = [unit](int pixels) { return static_cast<float>(pixels) * unit; };
    const Rect target{corner.x + toUnits(drawing.x), corner.y + toUnits(drawing.y), toUnits(texture.width),
                      toUnits(texture.height)};
    const bool isWhole = shown.letters < 0 || shown.letters >= text.Letters();
    if (!item.transform.IsUpright() || (isWhole && item.transform.Scale() != item.textureScale)) {
        CopyOnto(texture, item, target);
        return;
    }
    const Vec start = item.transform.Map(corner);
    const int left = Round(start.x) + drawing.x;
    const int top = Round(start.y) + drawing.y;
    const SDL_Rect whole{0, 0, texture.width, texture.height};
    if (isWhole) {
        Copy(texture, whole, {left, top, whole.w, whole.h});
        return;
    }
    const Transform toTexture{
        {drawing.scale, 0}, {0, drawing.scale}, {static_cast<float>(-drawing.x), static_cast<float>(-drawing.y)}};
    for (const Rect& area : text.AreasOfFirst(shown.letters)) {
        const SDL_Rect from = Intersection(toTexture.Area(area), whole);
        Copy(texture, from, {left + from.x, top + from.y, from.w, from.h});
    }
}

void Page::DrawContent(const PaintItem& item, const ShownPicture& shown) {
    if (!shown.version) return;
    const PictureLook& look = shown.look;
    const bool isUpright = item.transform.IsUpright();
    SDL_Rect frame = item.clip;
    SDL_Rect clip = item.clip;
    int radius = 0;
    if (isUpright) {
        frame = item.transform.Area(item.rect);
        clip = Intersection(item.transform.Area(FilledPart(look, item.rect)), item.clip);
        radius = FittingRadius(frame, look.radius * item.transform.Scale());
    }
    if (radius > 0) SaveCorners(frame, radius);
    ClipTo(clip);
    if (!shown.other) {
        DrawVersion(item, look, *shown.version);
    } else {
        // Draw each picture completely, one onto the page and one onto its saved copy, and mix the two.
        SaveBelow(item.area);
        renderer.DrawInto(*below[depth - 1]);
        ClipTo(clip);
        DrawVersion(item, look, *shown.version);
        renderer.DrawInto(*canvas);
        ClipTo(clip);
        DrawVersion(item, look, *shown.other);
        RestoreBelow(item.area, look.strength);
    }
    if (radius > 0) RestoreCorners(frame, radius);
}

void Page::DrawVersion(const PaintItem& item, const PictureLook& look, LoadedPicture::Version& version) {
    Texture& texture = version.GetTexture(renderer);
    const Rect target = AreaOf(version, look, item.rect);
    if (!item.transform.IsUpright()) {
        CopyOnto(texture, item, target, TintOf(look), OutlineOf(look, item.rect, target, texture));
        return;
    }
    SDL_Rect to = item.transform.Area(target);
    // A difference of one pixel is a rounding error, and stretching the picture would blur it.
    if (std::abs(to.w - texture.width) <= 1 && std::abs(to.h - texture.height) <= 1) {
        to.w = texture.width;
        to.h = texture.height;
    }
    Copy(texture, {0, 0, texture.width, texture.height}, to, TintOf(look));
}

}  // namespace Quenvel
