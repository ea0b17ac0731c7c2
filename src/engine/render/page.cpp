#include "engine/render/page.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/render/pango_text.h"

namespace Quenvel {

namespace {

// Beyond this many pixels a software renderer is quicker when it lays back what was below than when it blends.
constexpr int largeArea = 20000;

Uint8 ToByte(float part) { return static_cast<Uint8>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); }
int Round(float value) { return static_cast<int>(std::lround(value)); }
int Up(float value) { return static_cast<int>(std::ceil(value)); }
SDL_Rect Shrunk(const SDL_Rect& area, int by) { return {area.x + by, area.y + by, area.w - 2 * by, area.h - 2 * by}; }

bool Meet(const SDL_Rect& a, const SDL_Rect& b) { return SDL_HasIntersection(&a, &b); }
SDL_Rect Common(const SDL_Rect& a, const SDL_Rect& b) {
    SDL_Rect both;
    return SDL_IntersectRect(&a, &b, &both) ? both : SDL_Rect{a.x, a.y, 0, 0};
}

// The squares that rounded corners lie in.
std::array<SDL_Rect, 4> Corners(const SDL_Rect& area, int radius) {
    const int right = area.x + area.w - radius;
    const int bottom = area.y + area.h - radius;
    return {{{area.x, area.y, radius, radius},
             {right, area.y, radius, radius},
             {area.x, bottom, radius, radius},
             {right, bottom, radius, radius}}};
}
std::array<SDL_Rect, 4> CornersOfMask(int radius) { return Corners({0, 0, 2 * radius, 2 * radius}, radius); }
int FittingRadius(const SDL_Rect& area, float radius) { return std::min({Up(radius), area.w / 2, area.h / 2}); }

// Whether a group's marker matters in the part.
bool Matters(const PaintItem& marker, float radius, const SDL_Rect& part) {
    if (radius <= 0) return Meet(marker.area, part);
    return std::ranges::any_of(Corners(marker.area, FittingRadius(marker.area, radius)),
                               [&](const SDL_Rect& corner) { return Meet(corner, part); });
}

// Where a version of a picture stands for an item, in units.
Rect PlaceOf(const LoadedPicture::Version& version, const PictureLook& look, const Rect& frame) {
    const Vec scale = ScaleToFit(version.size, look.view, {frame.w, frame.h}, look.fit);
    const Rect view = look.view.IsEmpty() ? Rect{0, 0, version.size.x, version.size.y} : look.view;
    const Vec start{frame.x + (frame.w - view.w * scale.x) * look.focus.x - view.x * scale.x,
                    frame.y + (frame.h - view.h * scale.y) * look.focus.y - view.y * scale.y};
    const Vec pixel{version.size.x * scale.x / static_cast<float>(version.width),
                    version.size.y * scale.y / static_cast<float>(version.height)};
    return {start.x + static_cast<float>(version.part.x) * pixel.x,
            start.y + static_cast<float>(version.part.y) * pixel.y, static_cast<float>(version.part.w) * pixel.x,
            static_cast<float>(version.part.h) * pixel.y};
}

// The pixels that a texture covers. One more or less comes from rounding alone, and stretching is slow.
SDL_Rect Unstretched(SDL_Rect area, int width, int height) {
    if (std::abs(area.w - width) <= 1 && std::abs(area.h - height) <= 1) {
        area.w = width;
        area.h = height;
    }
    return area;
}

// The pixels in which an item hides everything below it.
SDL_Rect SolidPart(const PaintItem& item) {
    if (item.opacity < 1 || !item.place.IsUpright()) return {0, 0, 0, 0};
    const SDL_Rect area = item.place.Area(item.rect);
    const float scale = item.place.Scale();
    if (const auto* box = std::get_if<BoxLook>(&item.content)) {
        if (box->fill.a < 255 || (box->fillBelow.a > 0 && box->fillBelow.a < 255)) return {0, 0, 0, 0};
        // A square that touches a circle from within leaves out 0.3 of its radius.
        SDL_Rect solid = Shrunk(area, Up((box->radius * 0.3f + box->borderWidth) * scale));
        solid.h -= Up(box->edgeHeight * scale);
        return Common(solid, item.clip);
    }
    if (const auto* shown = std::get_if<ShownPicture>(&item.content)) {
        const auto isSolid = [](const LoadedPicture::VersionPtr& version) {
            return version && (version->texture ? version->texture->isOpaque : version->pixels.isOpaque);
        };
        if (!isSolid(shown->version) || (shown->other && !isSolid(shown->other)) || shown->look.filledPart < 1)
            return {0, 0, 0, 0};
        SDL_Rect solid = item.place.Area(PlaceOf(*shown->version, shown->look, item.rect));
        if (shown->other) solid = Common(solid, item.place.Area(PlaceOf(*shown->other, shown->look, item.rect)));
        return Common(Common(solid, Shrunk(area, Up(shown->look.radius * 0.3f * scale))), item.clip);
    }
    return item.Is<ShownBackdrop>() ? Common(area, item.clip) : SDL_Rect{0, 0, 0, 0};
}

}  // namespace

Page::Page(SDL_Renderer* target, int width, int height, bool isWithoutGpu)
    : renderer(target), isSoftware(isWithoutGpu), canvas(Textures::Get().MakeCanvas(width, height)) {}

void Page::Draw(std::span<const PaintItem> items, const SDL_Rect& part) {
    drawn = part;
    depth = 0;
    DrawInto(canvas->handle);

    // Nothing below the last thing that hides all else in this part needs drawing, unless a group is laid back there.
    bool isCovered = false;
    int groups = 0;
    std::size_t start = items.size();
    while (start > 0 && !isCovered) {
        const PaintItem& item = items[--start];
        if (const auto* layBack = std::get_if<LayBack>(&item.content)) groups += Matters(item, layBack->radius, part);
        if (const auto* keep = std::get_if<Keep>(&item.content)) groups -= Matters(item, keep->radius, part);
        isCovered = groups == 0 && Common(SolidPart(item), part) == part;
    }
    if (!isCovered) {
        ClipTo(part);
        Fill(part, {0, 0, 0, 255});
    }
    for (const PaintItem& item : items.subspan(start))
        if (Meet(item.area, part)) DrawItem(item);
    SDL_SetRenderTarget(renderer, nullptr);
}

void Page::DrawItem(const PaintItem& item) {
    const bool isMarker = item.Is<Keep>() || item.Is<LayBack>();
    const SDL_Rect part = Common(item.area, drawn);
    const bool layBack = !isMarker && item.opacity < 1 && isSoftware && part.w * part.h > largeArea;
    opacity = isMarker || layBack ? 1 : item.opacity;
    if (layBack) KeepBelow(item.area);
    ClipTo(item.clip);
    std::visit([&](const auto& content) { DrawContent(item, content); }, item.content);
    if (layBack) LayBackBelow(item.area, item.opacity);
}

void Page::Tidy(std::span<const PaintItem> items) {
    std::erase_if(backdrops, [&](const auto& backdrop) {
        return std::ranges::none_of(
            items, [&](const PaintItem& item) { return item.id == backdrop.first && item.Is<ShownBackdrop>(); });
    });
    for (auto& [id, still] : backdrops) Textures::Get().Use(*still.texture);
    Textures::Get().Use(*canvas);
    const auto isIdle = [](const TexturePtr& texture) {
        return texture && Textures::Get().FramesSinceUse(*texture) > 60;
    };
    if (std::ranges::all_of(below, isIdle)) below.clear();
}

// --- Copies ----------------------------------------------------------------------------------------------------------

void Page::DrawInto(SDL_Texture* texture) { SDL_SetRenderTarget(renderer, texture); }

void Page::ClipTo(const SDL_Rect& area) {
    const SDL_Rect clip = Common(area, drawn);
    SDL_RenderSetClipRect(renderer, &clip);
}

void Page::Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, float part) {
    if (from.w <= 0 || from.h <= 0 || to.w <= 0 || to.h <= 0) return;
    SDL_Texture* const handle = Textures::Get().Use(texture);
    const Uint8 alpha = ToByte(part * opacity);
    SDL_SetTextureAlphaMod(handle, alpha);
    SDL_SetTextureBlendMode(handle, texture.isOpaque && alpha == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_RenderCopy(renderer, handle, &from, &to);
}

void Page::CopyTurned(Texture& texture, const PaintItem& item, const Rect& units) {
    SDL_Texture* const handle = Textures::Get().Use(texture);
    SDL_SetTextureAlphaMod(handle, ToByte(opacity));
    SDL_SetTextureBlendMode(handle, SDL_BLENDMODE_BLEND);
    const Transform& place = item.place;
    const Vec middle = place.Map(units.Middle());
    const float w = units.w * std::hypot(place.right.x, place.right.y);
    const float h = units.h * std::hypot(place.down.x, place.down.y);
    const SDL_FRect to{middle.x - w / 2, middle.y - h / 2, w, h};
    const bool isMirrored = place.right.x * place.down.y - place.right.y * place.down.x < 0;
    // A plain mirror image needs no turning.
    if (isMirrored && place.right.y == 0 && place.right.x < 0) {
        SDL_RenderCopyExF(renderer, handle, nullptr, &to, 0, nullptr, SDL_FLIP_HORIZONTAL);
        return;
    }
    const float angle = std::atan2(place.right.y, place.right.x) * 180 / std::numbers::pi_v<float>;
    SDL_RenderCopyExF(renderer, handle, nullptr, &to, static_cast<double>(angle), nullptr,
                      isMirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
}

void Page::Fill(const SDL_Rect& area, Color color) {
    const Uint8 alpha = ToByte(opacity * static_cast<float>(color.a) / 255);
    if (alpha == 0 || area.w <= 0 || area.h <= 0) return;
    SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, alpha);
    SDL_SetRenderDrawBlendMode(renderer, alpha == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    if (alpha == 255 || !isSoftware || area.w * area.h < largeArea) {
        SDL_RenderFillRect(renderer, &area);
        return;
    }
    // Without a GPU copies of an opaque texture are blended six times as fast as a colour.
    constexpr int size = 256;
    color.a = 255;
    if (!paint || !paint->handle || paintColor != color) {
        const Pixels pixels = DrawPixels(size, size, [color](cairo_t* cairo) {
            cairo_set_source_rgb(cairo, color.r / 255.0, color.g / 255.0, color.b / 255.0);
            cairo_paint(cairo);
        });
        paint = Textures::Get().Upload(pixels);
        paintColor = color;
    }
    for (int y = 0; y < area.h; y += size)
        for (int x = 0; x < area.w; x += size) {
            const int w = std::min(size, area.w - x);
            const int h = std::min(size, area.h - y);
            Copy(*paint, {0, 0, w, h}, {area.x + x, area.y + y, w, h}, static_cast<float>(alpha) / 255 / opacity);
        }
}

// --- What lies below -------------------------------------------------------------------------------------------------

Texture& Page::Canvas(std::vector<TexturePtr>& canvases, int width, int height, bool isOpaque) {
    if (canvases.size() <= depth) canvases.resize(depth + 1);
    TexturePtr& texture = canvases[depth];
    if (!texture || !texture->handle || texture->width < width || texture->height < height)
        texture = Textures::Get().MakeCanvas(width, height, isOpaque);
    Textures::Get().Use(*texture);
    return *texture;
}

void Page::KeepBelow(const SDL_Rect& area) {
    Texture& kept = Canvas(below, Width(), Height(), true);
    ++depth;
    const SDL_Rect part = Common(area, drawn);
    DrawInto(kept.handle);
    ClipTo(part);
    SDL_SetTextureAlphaMod(canvas->handle, 255);
    SDL_SetTextureBlendMode(canvas->handle, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(renderer, canvas->handle, &part, &part);
    DrawInto(canvas->handle);
}

void Page::LayBackBelow(const SDL_Rect& area, float shown) {
    const SDL_Rect part = Common(area, drawn);
    ClipTo(part);
    opacity = 1;
    Copy(*below[--depth], part, part, 1 - shown);
}

void Page::KeepCorners(const SDL_Rect& area, int radius) {
    TexturePtr& mask = cornerMasks[radius];
    if (!mask || !mask->handle)
        mask = Textures::Get().Upload(DrawPixels(2 * radius, 2 * radius, [radius](cairo_t* cairo) {
            cairo_paint(cairo);
            cairo_set_operator(cairo, CAIRO_OPERATOR_DEST_OUT);
            cairo_arc(cairo, radius, radius, radius, 0, 2 * std::numbers::pi);
            cairo_fill(cairo);
        }));
    Texture& kept = Canvas(corners, 2 * radius, 2 * radius, false);
    ++depth;
    DrawInto(kept.handle);
    SDL_RenderSetClipRect(renderer, nullptr);
    // The mask's alpha with the page's colours: adding leaves alpha as it is.
    const SDL_Rect whole{0, 0, 2 * radius, 2 * radius};
    SDL_SetTextureBlendMode(Textures::Get().Use(*mask), SDL_BLENDMODE_NONE);
    SDL_RenderCopy(renderer, mask->handle, &whole, &whole);
    SDL_SetTextureAlphaMod(canvas->handle, 255);
    SDL_SetTextureBlendMode(canvas->handle, SDL_BLENDMODE_ADD);
    const auto from = Corners(area, radius);
    const auto to = CornersOfMask(radius);
    for (std::size_t i = 0; i < 4; ++i)
        if (Meet(from[i], drawn)) SDL_RenderCopy(renderer, canvas->handle, &from[i], &to[i]);
    DrawInto(canvas->handle);
}

void Page::LayBackCorners(const SDL_Rect& area, int radius) {
    Texture& kept = *corners[--depth];
    ClipTo(area);
    opacity = 1;
    const auto from = CornersOfMask(radius);
    const auto to = Corners(area, radius);
    for (std::size_t i = 0; i < 4; ++i)
        if (Meet(to[i], drawn)) Copy(kept, from[i], to[i]);
}

void Page::DrawContent(const PaintItem& item, const Keep& keep) {
    if (keep.radius > 0)
        KeepCorners(item.area, FittingRadius(item.area, keep.radius));
    else
        KeepBelow(item.area);
}

void Page::DrawContent(const PaintItem& item, const LayBack& layBack) {
    if (layBack.radius > 0)
        LayBackCorners(item.area, FittingRadius(item.area, layBack.radius));
    else
        LayBackBelow(item.area, item.opacity);
}

TexturePtr Page::TakeStill(int blur) {
    // Made small in halves, blurred there, and drawn large again.
    const int factor = blur >= 5 ? 4 : blur >= 2 ? 2 : 1;
    const auto copyWhole = [&](Texture& from, int width, int height) {
        TexturePtr copy = Textures::Get().MakeCanvas(width, height);
        DrawInto(copy->handle);
        SDL_SetTextureAlphaMod(from.handle, 255);
        SDL_SetTextureBlendMode(from.handle, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(renderer, from.handle, nullptr, nullptr);
        return copy;
    };
    TexturePtr small = canvas;
    for (int divisor = 2; divisor <= factor; divisor *= 2)
        small = copyWhole(*small, (Width() + divisor - 1) / divisor, (Height() + divisor - 1) / divisor);

    Pixels pixels = DrawPixels(small->width, small->height, [](cairo_t* cairo) { cairo_paint(cairo); });
    DrawInto(small->handle);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.data.get(), small->width * 4);
    BlurPixels(pixels.data.get(), small->width, small->height,
               std::max(1, Round(static_cast<float>(blur) / static_cast<float>(factor))));
    TexturePtr still = copyWhole(*Textures::Get().Upload(pixels), Width(), Height());
    DrawInto(canvas->handle);
    return still;
}

namespace {
// An animated blur changes in few steps.
float BlurStep(float blur) { return std::max(1.f, std::round(blur / 1.5f)) * 1.5f; }
}  // namespace

bool Page::HasBackdrop(const PaintItem& item) const {
    const auto still = backdrops.find(item.id);
    return still != backdrops.end() && still->second.texture->handle &&
           still->second.blur == BlurStep(std::get<ShownBackdrop>(item.content).blur);
}

void Page::DrawContent(const PaintItem& item, const ShownBackdrop& shown) {
    if (!HasBackdrop(item)) {
        const float blur = BlurStep(shown.blur);
        backdrops[item.id] = {TakeStill(Round(blur * item.place.Scale())), blur};
        ClipTo(item.clip);
    }
    Copy(*backdrops[item.id].texture, item.area, item.area);
}

// --- Boxes, texts, pictures ------------------------------------------------------------------------------------------

void Page::DrawContent(const PaintItem& item, const BoxLook& look) {
    const float scale = item.sharpness;
    const SDL_Rect box = item.place.Area(item.rect);
    if (!item.place.IsUpright()) {
        const BoxPatch& patch = patches.Get(look, scale, Round(item.rect.w * scale), Round(item.rect.h * scale), true);
        CopyTurned(
            *patch.texture, item,
            {item.rect.x - static_cast<float>(patch.marginLeft) / scale,
             item.rect.y - static_cast<float>(patch.marginTop) / scale,
             static_cast<float>(patch.texture->width) / scale, static_cast<float>(patch.texture->height) / scale});
        return;
    }
    const float stretch = item.place.Scale() / scale;
    const BoxPatch& patch = stretch == 1
                                ? patches.Get(look, scale, box.w, box.h)
                                : patches.Get(look, scale, Round(item.rect.w * scale), Round(item.rect.h * scale));
    Texture& texture = *patch.texture;
    const auto grown = [stretch](int pixels) { return Round(static_cast<float>(pixels) * stretch); };

    // Borders between the corners, the sides and the middle, in the texture and on the page.
    struct Borders {
        int from[4];
        int to[4];
        int parts;
    };
    const auto divide = [&](bool repeats, int first, int last, int size, int start, int end) {
        if (!repeats) return Borders{{0, size}, {start, end}, 1};
        return Borders{{0, first, size - last, size}, {start, start + grown(first), end - grown(last), end}, 3};
    };
    const Borders x = divide(patch.repeatsX, patch.left, patch.right, texture.width, box.x - grown(patch.marginLeft),
                             box.x + box.w + grown(patch.marginRight));
    const Borders y = divide(patch.repeatsY, patch.top, patch.bottom, texture.height, box.y - grown(patch.marginTop),
                             box.y + box.h + grown(patch.marginBottom));
    for (int row = 0; row < y.parts; ++row)
        for (int column = 0; column < x.parts; ++column) {
            const SDL_Rect from{x.from[column], y.from[row], x.from[column + 1] - x.from[column],
                                y.from[row + 1] - y.from[row]};
            const SDL_Rect to{x.to[column], y.to[row], x.to[column + 1] - x.to[column], y.to[row + 1] - y.to[row]};
            if (row == 1 && column == 1) {
                Fill(to, patch.middle);
            } else if (stretch != 1) {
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
    const PangoText::Drawing& drawing = text.Draw(item.sharpness, shown.color);
    Texture& texture = *drawing.texture;
    const Vec corner = text.PlaceIn(item.rect);
    if (!item.place.IsUpright()) {
        const float unit = 1 / item.sharpness;
        CopyTurned(texture, item,
                   {corner.x + static_cast<float>(drawing.x) * unit, corner.y + static_cast<float>(drawing.y) * unit,
                    static_cast<float>(texture.width) * unit, static_cast<float>(texture.height) * unit});
        return;
    }
    const float stretch = item.place.Scale() / item.sharpness;
    const Vec start = item.place.Map(corner);
    const auto copy = [&](const SDL_Rect& from) {
        const auto place = [stretch](float origin, int offset) {
            return Round(std::round(origin) + static_cast<float>(offset) * stretch);
        };
        const int left = place(start.x, drawing.x + from.x);
        const int top = place(start.y, drawing.y + from.y);
        Copy(texture, from,
             {left, top, place(start.x, drawing.x + from.x + from.w) - left,
              place(start.y, drawing.y + from.y + from.h) - top});
    };
    const SDL_Rect whole{0, 0, texture.width, texture.height};
    if (shown.letters < 0 || shown.letters >= text.Letters()) {
        copy(whole);
        return;
    }
    const Transform toTexture{
        {drawing.scale, 0}, {0, drawing.scale}, {static_cast<float>(-drawing.x), static_cast<float>(-drawing.y)}};
    for (const Rect& area : text.AreasOfFirst(shown.letters)) {
        SDL_Rect from = toTexture.Area(area);
        if (SDL_IntersectRect(&from, &whole, &from)) copy(from);
    }
}

void Page::DrawContent(const PaintItem& item, const ShownPicture& shown) {
    const PictureLook& look = shown.look;
    if (!shown.version) return;
    Rect seen = item.rect;
    if (look.fillsUpwards) {
        seen.y += seen.h * (1 - look.filledPart);
        seen.h *= look.filledPart;
    } else {
        seen.w *= look.filledPart;
    }
    const SDL_Rect frame = item.place.Area(item.rect);
    const bool isUpright = item.place.IsUpright();
    const int radius = isUpright ? FittingRadius(frame, look.radius * item.place.Scale()) : 0;
    if (radius > 0) KeepCorners(frame, radius);
    const SDL_Rect clip = isUpright ? Common(item.place.Area(seen), item.clip) : item.clip;
    ClipTo(clip);

    if (!shown.other) {
        DrawVersion(item, look, *shown.version);
    } else {
        // Each is drawn in full, one here and one over what was below, and the two are mixed.
        const float itemOpacity = opacity;
        KeepBelow(item.area);
        DrawInto(below[depth - 1]->handle);
        ClipTo(clip);
        DrawVersion(item, look, *shown.version);
        DrawInto(canvas->handle);
        ClipTo(clip);
        opacity = itemOpacity;
        DrawVersion(item, look, *shown.other);
        LayBackBelow(item.area, look.strength);
    }
    if (radius > 0) LayBackCorners(frame, radius);
}

void Page::DrawVersion(const PaintItem& item, const PictureLook& look, LoadedPicture::Version& version) {
    if (!version.texture) {
        version.texture = Textures::Get().Upload(version.pixels);
        version.pixels = {};
    }
    Texture& texture = *version.texture;
    if (!texture.handle) return;
    Color tint = look.tint;
    const Color white;
    if (look.effect == PictureEffect::Darken || look.effect == PictureEffect::Tint) {
        const Color effect = Color::Between(white, look.effectColor, look.strength);
        const auto product = [](int a, int b) { return static_cast<std::uint8_t>(a * b / 255); };
        tint = {product(tint.r, effect.r), product(tint.g, effect.g), product(tint.b, effect.b)};
    }
    SDL_SetTextureColorMod(texture.handle, tint.r, tint.g, tint.b);
    const Rect place = PlaceOf(version, look, item.rect);
    if (item.place.IsUpright())
        Copy(texture, {0, 0, texture.width, texture.height},
             Unstretched(item.place.Area(place), texture.width, texture.height));
    else
        CopyTurned(texture, item, place);
}

}  // namespace Quenvel
