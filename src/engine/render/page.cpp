#include "engine/render/page.h"

#include <cmath>
#include <numbers>

#include "engine/render/pango_text.h"

namespace Quenvel {

namespace {

Uint8 ToByte(float part) { return static_cast<Uint8>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); }
int Round(float value) { return static_cast<int>(std::lround(value)); }

// Whether the marker changes anything in the part.
bool Touches(const PaintItem& item, const SDL_Rect& part) { return SDL_HasIntersection(&item.area, &part); }

}  // namespace

Page::Page(SDL_Renderer* target, int width, int height)
    : renderer(target), canvas(Textures::Get().MakeCanvas(width, height)) {}

bool Page::Covers(const PaintItem& item, const SDL_Rect& part) {
    if (item.opacity < 1 || !item.place.IsUpright()) return false;
    SDL_Rect solid = item.place.Area(item.rect);
    if (const auto* box = std::get_if<BoxLook>(&item.content)) {
        if (box->fill.a < 255 || (box->fillBelow.a > 0 && box->fillBelow.a < 255)) return false;
        const int corner = static_cast<int>(std::ceil((box->radius * 0.3f + box->borderWidth) * item.place.Scale()));
        solid = {solid.x + corner, solid.y + corner, solid.w - 2 * corner,
                 solid.h - 2 * corner - static_cast<int>(std::ceil(box->edgeHeight * item.place.Scale()))};
    } else {
        return false;
    }
    SDL_Rect seen;
    if (!SDL_IntersectRect(&solid, &item.clip, &seen)) return false;
    SDL_IntersectRect(&seen, &part, &seen);
    return seen == part;
}

void Page::Draw(std::span<const PaintItem> items, const SDL_Rect& part) {
    drawn = part;
    SDL_SetRenderTarget(renderer, canvas->handle);

    // Nothing below the last thing that covers the part needs drawing, unless it is inside a group that is laid back.
    std::size_t start = 0;
    int inGroups = 0;
    for (std::size_t i = items.size(); i-- > 0;) {
        if (items[i].Is<LayBack>()) inGroups += Touches(items[i], part);
        if (items[i].Is<Keep>()) inGroups -= Touches(items[i], part);
        if (inGroups == 0 && Covers(items[i], part)) {
            start = i;
            break;
        }
    }
    if (start == 0) {
        ClipTo(part);
        SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderFillRect(renderer, &part);
    }
    for (const PaintItem& item : items.subspan(start))
        if (Touches(item, part)) DrawItem(item);
    SDL_SetRenderTarget(renderer, nullptr);
}

void Page::DrawItem(const PaintItem& item) {
    ClipTo(item.clip);
    std::visit([&](const auto& content) { DrawContent(item, content); }, item.content);
}

void Page::ClipTo(const SDL_Rect& area) {
    SDL_Rect clip;
    if (!SDL_IntersectRect(&area, &drawn, &clip)) clip = {0, 0, 0, 0};
    SDL_RenderSetClipRect(renderer, &clip);
}

void Page::Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, float opacity) {
    if (from.w <= 0 || from.h <= 0 || to.w <= 0 || to.h <= 0) return;
    SDL_Texture* const handle = Textures::Get().Use(texture);
    SDL_SetTextureAlphaMod(handle, ToByte(opacity));
    SDL_SetTextureBlendMode(handle, texture.isOpaque && opacity >= 1 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_RenderCopy(renderer, handle, &from, &to);
}

void Page::CopyTurned(Texture& texture, const PaintItem& item, const Rect& units, float opacity) {
    SDL_Texture* const handle = Textures::Get().Use(texture);
    SDL_SetTextureAlphaMod(handle, ToByte(opacity));
    SDL_SetTextureBlendMode(handle, SDL_BLENDMODE_BLEND);
    const Transform& place = item.place;
    const Vec middle = place.Map(units.Middle());
    const float w = units.w * std::hypot(place.right.x, place.right.y);
    const float h = units.h * std::hypot(place.down.x, place.down.y);
    const SDL_FRect to{middle.x - w / 2, middle.y - h / 2, w, h};
    const bool isMirrored = place.right.x * place.down.y - place.right.y * place.down.x < 0;
    const float angle = std::atan2(place.right.y, place.right.x) * 180 / std::numbers::pi_v<float>;
    SDL_RenderCopyExF(renderer, handle, nullptr, &to, static_cast<double>(angle), nullptr,
                      isMirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
}

void Page::Fill(const SDL_Rect& area, Color color, float opacity) {
    const Uint8 alpha = ToByte(opacity * color.a / 255.f);
    if (alpha == 0 || area.w <= 0 || area.h <= 0) return;
    SDL_SetRenderDrawBlendMode(renderer, alpha == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, alpha);
    SDL_RenderFillRect(renderer, &area);
}

void Page::DrawContent(const PaintItem& item, const BoxLook& look) {
    const float scale = item.sharpness;
    const SDL_Rect box = item.place.Area(item.rect);
    if (!item.place.IsUpright()) {
        const BoxPatch& patch = patches.Get(look, scale, Round(item.rect.w * scale), Round(item.rect.h * scale), true);
        CopyTurned(
            *patch.texture, item,
            {item.rect.x - static_cast<float>(patch.marginLeft) / scale,
             item.rect.y - static_cast<float>(patch.marginTop) / scale,
             static_cast<float>(patch.texture->width) / scale, static_cast<float>(patch.texture->height) / scale},
            item.opacity);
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
                Fill(to, patch.middle, item.opacity);
            } else if (stretch != 1) {
                Copy(texture, from, to, item.opacity);
            } else {
                for (int top = 0; top < to.h; top += from.h)
                    for (int left = 0; left < to.w; left += from.w) {
                        const int w = std::min(from.w, to.w - left);
                        const int h = std::min(from.h, to.h - top);
                        Copy(texture, {from.x, from.y, w, h}, {to.x + left, to.y + top, w, h}, item.opacity);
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
                    static_cast<float>(texture.width) * unit, static_cast<float>(texture.height) * unit},
                   item.opacity);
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
              place(start.y, drawing.y + from.y + from.h) - top},
             item.opacity);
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
    if (shown.version) DrawPictureVersion(item, shown.look, *shown.version, item.opacity);
    if (shown.other && shown.look.effect == PictureEffect::CrossFade)
        DrawPictureVersion(item, shown.look, *shown.other, item.opacity * shown.look.strength);
}

void Page::DrawPictureVersion(const PaintItem& item, const PictureLook& look, LoadedPicture::Version& version,
                              float opacity) {
    if (!version.texture) {
        version.texture = Textures::Get().Upload(version.pixels);
        version.pixels = {};
    }
    Texture& texture = *version.texture;
    if (!texture.handle) return;
    SDL_SetTextureColorMod(texture.handle, look.tint.r, look.tint.g, look.tint.b);

    // Where the whole picture would stand, in units.
    const PictureRequest frame{1000, static_cast<int>(1000 * item.rect.h / item.rect.w), look.fit, look.view};
    const Vec scale = frame.Scale(version.size) * (item.rect.w / 1000);
    const Rect view = look.view.IsEmpty() ? Rect{0, 0, version.size.x, version.size.y} : look.view;
    const Rect whole{item.rect.x + (item.rect.w - view.w * scale.x) * look.focus.x - view.x * scale.x,
                     item.rect.y + (item.rect.h - view.h * scale.y) * look.focus.y - view.y * scale.y,
                     version.size.x * scale.x, version.size.y * scale.y};
    const Vec unit{whole.w / static_cast<float>(version.width), whole.h / static_cast<float>(version.height)};
    const Rect part{whole.x + static_cast<float>(version.part.x) * unit.x,
                    whole.y + static_cast<float>(version.part.y) * unit.y, static_cast<float>(version.part.w) * unit.x,
                    static_cast<float>(version.part.h) * unit.y};
    if (!item.place.IsUpright()) {
        CopyTurned(texture, item, part, opacity);
        return;
    }
    Rect seen = item.rect;
    if (look.fillsUpwards) {
        seen.y += seen.h * (1 - look.filledPart);
        seen.h *= look.filledPart;
    } else {
        seen.w *= look.filledPart;
    }
    SDL_Rect clip = item.place.Area(seen);
    SDL_IntersectRect(&clip, &item.clip, &clip);
    ClipTo(clip);
    SDL_Rect to = item.place.Area(part);
    // One pixel more or less comes from rounding alone.
    if (std::abs(to.w - texture.width) <= 1 && std::abs(to.h - texture.height) <= 1) {
        to.w = texture.width;
        to.h = texture.height;
    }
    Copy(texture, {0, 0, texture.width, texture.height}, to, opacity);
}

void Page::DrawContent(const PaintItem&, const ShownBackdrop&) {}

void Page::DrawContent(const PaintItem& item, const Keep&) {
    if (kept.size() <= depth) kept.resize(depth + 1);
    TexturePtr& below = kept[depth];
    if (!below || !below->handle || below->width < item.area.w || below->height < item.area.h)
        below = Textures::Get().MakeCanvas(item.area.w, item.area.h);
    ++depth;
    SDL_Rect from;
    SDL_IntersectRect(&item.area, &drawn, &from);
    const SDL_Rect to{from.x - item.area.x, from.y - item.area.y, from.w, from.h};
    SDL_SetRenderTarget(renderer, Textures::Get().Use(*below));
    SDL_SetTextureAlphaMod(canvas->handle, 255);
    SDL_SetTextureBlendMode(canvas->handle, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(renderer, canvas->handle, &from, &to);
    SDL_SetRenderTarget(renderer, canvas->handle);
}

void Page::DrawContent(const PaintItem& item, const LayBack&) {
    Copy(*kept[--depth], {0, 0, item.area.w, item.area.h}, item.area, 1 - item.opacity);
}

}  // namespace Quenvel
