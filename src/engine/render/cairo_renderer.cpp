#include <SDL2/SDL_video.h>
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <future>
#include <numbers>

#include "engine/render/areas.h"
#include "engine/render/renderer.h"
#include "engine/render/turned_copy.h"

namespace Quenvel {

namespace {

using SurfacePtr = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using CairoPtr = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

SurfacePtr Wrap(const Pixels& pixels) {
    return {cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data.get()),
                                                CAIRO_FORMAT_ARGB32, pixels.width, pixels.height, pixels.width * 4),
            cairo_surface_destroy};
}

class CairoTexture final : public Texture {
  public:
    explicit CairoTexture(Pixels taken)
        : Texture(taken.width, taken.height, taken.isOpaque), pixels(std::move(taken)), surface(Wrap(pixels)) {}

    void Drop() override {
        surface.reset();
        pixels = {};
        tinted.reset();
    }
    bool IsGone() const override { return !surface; }

    Pixels pixels;
    SurfacePtr surface;
    std::unique_ptr<CairoTexture> tinted;  // with the last tint, multiplied once
    Color tint;
};

Pixels TintedCopy(const Pixels& pixels, Color tint) {
    Pixels result = Pixels::Make(pixels.width, pixels.height);
    result.isOpaque = pixels.isOpaque;
    std::copy_n(pixels.data.get(), pixels.Count(), result.data.get());
    TintPixels({result.data.get(), result.Count()}, tint);
    return result;
}

class CairoRenderer final : public Renderer {
  public:
    explicit CairoRenderer(SDL_Window* shownIn) : window(shownIn) {}
    ~CairoRenderer() override { DropAll(); }

    TexturePtr Upload(Pixels pixels) override { return Remember(std::make_shared<CairoTexture>(std::move(pixels))); }

    TexturePtr MakeCanvas(int width, int height) override {
        if (expected.valid()) ready = expected.get();
        Pixels pixels;
        if (!ready.empty() && ready.back().width == width && ready.back().height == height) {
            pixels = std::move(ready.back());
            ready.pop_back();
        } else {
            pixels = Pixels::Make(width, height);
        }
        pixels.isOpaque = true;
        return Upload(std::move(pixels));
    }

    // The first touch of fresh memory can take longer than drawing into it: another thread does it.
    void ExpectCanvases(int width, int height, int count) override {
        expected = std::async(std::launch::async, [width, height, count] {
            std::vector<Pixels> made;
            for (int i = 0; i < count; ++i) {
                made.push_back(Pixels::Make(width, height));
                std::fill_n(made.back().data.get(), made.back().Count(), 0xff000000);
            }
            return made;
        });
    }

    void DrawInto(Texture& canvas) override {
        target = &static_cast<CairoTexture&>(canvas);
        cairo = {cairo_create(target->surface.get()), cairo_destroy};
    }

    void ClipTo(const SDL_Rect& area) override {
        clip = Common(area, {0, 0, target->width, target->height});
        cairo_reset_clip(cairo.get());
        cairo_rectangle(cairo.get(), area.x, area.y, area.w, area.h);
        cairo_clip(cairo.get());
    }

    void Fill(const SDL_Rect& area, Color color, float opacity) override {
        SetColor(color, opacity);
        cairo_rectangle(cairo.get(), area.x, area.y, area.w, area.h);
        cairo_fill(cairo.get());
    }

    void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, const Ink& ink) override {
        if (from.w <= 0 || from.h <= 0 || to.w <= 0 || to.h <= 0) return;
        cairo_save(cairo.get());
        cairo_rectangle(cairo.get(), to.x, to.y, to.w, to.h);
        cairo_translate(cairo.get(), to.x, to.y);
        const bool isStretched = from.w != to.w || from.h != to.h;
        if (isStretched)
            cairo_scale(cairo.get(), static_cast<double>(to.w) / from.w, static_cast<double>(to.h) / from.h);
        cairo_translate(cairo.get(), -from.x, -from.y);
        Paint(texture, ink, isStretched ? CAIRO_FILTER_BILINEAR : CAIRO_FILTER_NEAREST, true);
        cairo_restore(cairo.get());
    }

    void CopyTurned(Texture& texture, const Transform& place, const Ink& ink, std::span<const Vec> outline) override {
        const CairoTexture& source = Tinted(static_cast<CairoTexture&>(texture), ink.tint);
        cairo_surface_flush(target->surface.get());
        CopyTurnedPixels(source.pixels, target->pixels, place, clip, ink.opacity, outline);
        cairo_surface_mark_dirty(target->surface.get());
    }

    void CopyCorners(Texture& canvas, const SDL_Rect& area, int radius) override {
        constexpr double turn = std::numbers::pi / 2;
        cairo_t* const to = cairo.get();
        cairo_set_source_surface(to, static_cast<CairoTexture&>(canvas).surface.get(), 0, 0);
        const int right = area.x + area.w;
        const int bottom = area.y + area.h;
        const auto corner = [&](int x, int y, int middleX, int middleY, double start) {
            cairo_move_to(to, x, y);
            cairo_arc(to, middleX, middleY, radius, start, start + turn);
            cairo_close_path(to);
        };
        corner(area.x, area.y, area.x + radius, area.y + radius, 2 * turn);
        corner(right, area.y, right - radius, area.y + radius, 3 * turn);
        corner(right, bottom, right - radius, bottom - radius, 0);
        corner(area.x, bottom, area.x + radius, bottom - radius, turn);
        cairo_fill(to);
    }

    Pixels Read(Texture& canvas) override {
        const Pixels& pixels = static_cast<CairoTexture&>(canvas).pixels;
        cairo_surface_flush(static_cast<CairoTexture&>(canvas).surface.get());
        Pixels copy = Pixels::Make(pixels.width, pixels.height);
        std::memcpy(copy.data.get(), pixels.data.get(), pixels.Count() * 4);
        return copy;
    }

    Pixels ReadSmaller(Texture& canvas, int factor) override {
        cairo_surface_flush(static_cast<CairoTexture&>(canvas).surface.get());
        return ShrinkPixels(static_cast<CairoTexture&>(canvas).pixels, factor);
    }

    void Present(Texture& canvas, SDL_Point place, std::span<const SDL_Rect> changed) override {
        SDL_Surface* const shown = window ? SDL_GetWindowSurface(window) : nullptr;
        if (!shown) return;
        const Pixels& pixels = static_cast<CairoTexture&>(canvas).pixels;
        SDL_Surface* const page = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data.get(), pixels.width, pixels.height, 32,
                                                                     pixels.width * 4, SDL_PIXELFORMAT_RGB888);
        std::vector<SDL_Rect> areas;
        if (changed.size() == 1 && changed[0].w == pixels.width && changed[0].h == pixels.height) {
            SDL_FillRect(shown, nullptr, 0);
            areas.push_back({0, 0, shown->w, shown->h});
        }
        for (const SDL_Rect& part : changed) {
            SDL_Rect to{part.x + place.x, part.y + place.y, part.w, part.h};
            SDL_BlitSurface(page, &part, shown, &to);
            if (areas.empty() || changed.size() > 1) areas.push_back(to);
        }
        SDL_FreeSurface(page);
        SDL_UpdateWindowSurfaceRects(window, areas.data(), static_cast<int>(areas.size()));
    }

    SDL_Point WindowSize() override {
        SDL_Point size{0, 0};
        SDL_GetWindowSizeInPixels(window, &size.x, &size.y);
        return size;
    }

  private:
    void SetColor(Color color, float opacity) {
        cairo_set_source_rgba(cairo.get(), color.r / 255.0, color.g / 255.0, color.b / 255.0,
                              color.a / 255.0 * static_cast<double>(opacity));
    }

    // Fills the path with the texture.
    void Paint(Texture& texture, const Ink& ink, cairo_filter_t filter, bool endsSharply) {
        const Color tint = ink.tint;
        const bool isGrey = tint.r == tint.g && tint.g == tint.b;
        CairoTexture& plain = static_cast<CairoTexture&>(texture);
        const CairoTexture* const source = isGrey ? &plain : &Tinted(plain, tint);
        cairo_t* const to = cairo.get();
        cairo_set_source_surface(to, source->surface.get(), 0, 0);
        cairo_pattern_set_filter(cairo_get_source(to), filter);
        if (endsSharply) cairo_pattern_set_extend(cairo_get_source(to), CAIRO_EXTEND_PAD);
        const bool isDarker = isGrey && tint.r < 255;
        if (ink.opacity >= 1 && !isDarker) {
            cairo_fill(to);
            return;
        }
        cairo_clip(to);
        cairo_paint_with_alpha(to, static_cast<double>(ink.opacity));
        if (!isDarker) return;
        // Black over the picture's own shape.
        cairo_pattern_t* const shape = cairo_pattern_reference(cairo_get_source(to));
        cairo_set_source_rgba(to, 0, 0, 0, (255 - tint.r) / 255.0 * static_cast<double>(ink.opacity));
        cairo_mask(to, shape);
        cairo_pattern_destroy(shape);
    }

    static const CairoTexture& Tinted(CairoTexture& source, Color tint) {
        if (tint.r == 255 && tint.g == 255 && tint.b == 255) return source;
        if (!source.tinted || source.tint != tint) {
            source.tinted = std::make_unique<CairoTexture>(TintedCopy(source.pixels, tint));
            source.tint = tint;
        }
        return *source.tinted;
    }

    SDL_Window* window;
    CairoTexture* target = nullptr;
    SDL_Rect clip{0, 0, 0, 0};
    std::future<std::vector<Pixels>> expected;
    std::vector<Pixels> ready;
    CairoPtr cairo{nullptr, cairo_destroy};
};

}  // namespace

std::unique_ptr<Renderer> MakeCairoRenderer(SDL_Window* window) { return std::make_unique<CairoRenderer>(window); }

}  // namespace Quenvel
