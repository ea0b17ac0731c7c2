#include <SDL2/SDL_video.h>
#include <cairo.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <functional>
#include <future>
#include <limits>
#include <numbers>

#include "engine/loop/jobs.h"
#include "engine/render/renderer.h"
#include "engine/render/sdl_rects.h"
#include "engine/render/transformed_copy.h"
#include "engine/render/window_pixels.h"

namespace Quenvel {

namespace {

using SurfacePtr = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using CairoPtr = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

SurfacePtr Wrap(const Pixels& pixels) {
    return {cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data.get()),
                                                CAIRO_FORMAT_ARGB32, pixels.width, pixels.height, pixels.width * 4),
            cairo_surface_destroy};
}

// The part of a canvas that one thread draws.
struct Strip {
    cairo_t* cairo;
    const Pixels& canvas;
    const SDL_Rect& clip;
};

// Fills the current path with an image.
void Paint(cairo_t* to, const Pixels& pixels, const CopyOptions& options, cairo_filter_t filter) {
    cairo_set_source_surface(to, Wrap(pixels).get(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(to), filter);
    cairo_pattern_set_extend(cairo_get_source(to), CAIRO_EXTEND_PAD);
    const bool isDarker = options.tint.r < 255;
    if (options.opacity >= 1 && !isDarker) {
        cairo_fill(to);
        return;
    }
    cairo_clip(to);
    cairo_paint_with_alpha(to, static_cast<double>(options.opacity));
    if (!isDarker) return;
    // Darken the image by drawing black in its shape.
    cairo_pattern_t* const shape = cairo_pattern_reference(cairo_get_source(to));
    cairo_set_source_rgba(to, 0, 0, 0, (255 - options.tint.r) / 255.0 * static_cast<double>(options.opacity));
    cairo_mask(to, shape);
    cairo_pattern_destroy(shape);
}

class CairoTexture final : public Texture {
  public:
    explicit CairoTexture(Pixels taken)
        : Texture(taken.width, taken.height, taken.isOpaque), pixels(std::move(taken)) {}

    void Drop() override { pixels = tinted = {}; }
    bool IsGone() const override { return !pixels.data; }

    Pixels pixels;
    Pixels tinted;  // a copy with the last tint
    Color tint;
};

Pixels TintedCopy(const Pixels& pixels, Color tint) {
    Pixels result = Pixels::Reserve(pixels.width, pixels.height);
    result.isOpaque = pixels.isOpaque;
    std::copy_n(pixels.data.get(), pixels.Count(), result.data.get());
    TintPixels({result.data.get(), result.Count()}, tint);
    return result;
}

// Records the drawing steps. `Finish` executes them on several threads, each of which draws horizontal strips.
class CairoRenderer final : public Renderer {
  public:
    explicit CairoRenderer(SDL_Window* shownIn)
        : window(shownIn), windowPixels(window ? WindowPixels::Of(window) : nullptr) {}
    ~CairoRenderer() override { DropAll(); }

    TexturePtr Upload(Pixels pixels) override { return Register(std::make_shared<CairoTexture>(std::move(pixels))); }

    TexturePtr Draw(int width, int height, DrawingFunction draw) override {
        return AddTo(drawings, width, height, std::move(draw));
    }
    TexturePtr DrawText(int width, int height, DrawingFunction draw) override {
        return AddTo(letters, width, height, std::move(draw));
    }

    TexturePtr MakeCanvas(int width, int height) override {
        if (expected.valid()) ready = expected.get();
        Pixels pixels;
        if (!ready.empty() && ready.back().width == width && ready.back().height == height) {
            pixels = std::move(ready.back());
            ready.pop_back();
        } else {
            ready.clear();
            pixels = Pixels::Make(width, height);
        }
        pixels.isOpaque = true;
        return Upload(std::move(pixels));
    }

    // The first access to new memory can take longer than drawing into it, so another thread does it in advance.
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

    void DrawInto(Texture& canvas) override { target = static_cast<CairoTexture&>(canvas).pixels; }
    void ClipTo(const SDL_Rect& area) override { clip = Intersection(area, {0, 0, target.width, target.height}); }

    void Fill(const SDL_Rect& area, Color color, float opacity) override {
        Add(area, [area, color, opacity](const Strip& strip) {
            cairo_set_source_rgba(strip.cairo, color.r / 255.0, color.g / 255.0, color.b / 255.0,
                                  color.a / 255.0 * static_cast<double>(opacity));
            cairo_rectangle(strip.cairo, area.x, area.y, area.w, area.h);
            cairo_fill(strip.cairo);
        });
    }

    void FillWithPixel(const SDL_Rect& area, Texture& texture, SDL_Point pixel, float opacity) override {
        Add(area, [area, pixels = static_cast<CairoTexture&>(texture).pixels, pixel, opacity](const Strip& strip) {
            // The color has premultiplied alpha, but Cairo expects it without.
            const std::uint32_t color = pixels.data.get()[pixel.y * pixels.width + pixel.x];
            const double alpha = std::max(1u, color >> 24);
            cairo_set_source_rgba(strip.cairo, (color >> 16 & 255) / alpha, (color >> 8 & 255) / alpha,
                                  (color & 255) / alpha, (color >> 24) / 255.0 * static_cast<double>(opacity));
            cairo_rectangle(strip.cairo, area.x, area.y, area.w, area.h);
            cairo_fill(strip.cairo);
        });
    }

    void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, const CopyOptions& options) override {
        if (from.w <= 0 || from.h <= 0 || to.w <= 0 || to.h <= 0) return;
        // Grey tints don't need a tinted copy: `Paint` darkens the image itself.
        const bool isGrey = options.tint.r == options.tint.g && options.tint.g == options.tint.b;
        CairoTexture& source = static_cast<CairoTexture&>(texture);
        const Pixels& pixels = isGrey ? source.pixels : Tinted(source, options.tint);
        const CopyOptions used{options.opacity, isGrey ? options.tint : Color{}};
        Add(to, [pixels, from, to, used](const Strip& strip) {
            cairo_t* const cairo = strip.cairo;
            cairo_save(cairo);
            cairo_rectangle(cairo, to.x, to.y, to.w, to.h);
            cairo_translate(cairo, to.x, to.y);
            const bool isStretched = from.w != to.w || from.h != to.h;
            if (isStretched) cairo_scale(cairo, static_cast<double>(to.w) / from.w, static_cast<double>(to.h) / from.h);
            cairo_translate(cairo, -from.x, -from.y);
            Paint(cairo, pixels, used, isStretched ? CAIRO_FILTER_BILINEAR : CAIRO_FILTER_NEAREST);
            cairo_restore(cairo);
        });
    }

    void CopyTransformed(Texture& texture, const Transform& transform, const CopyOptions& options,
                         std::span<const Vec> outline) override {
        Add(clip,
            [pixels = Tinted(static_cast<CairoTexture&>(texture), options.tint), transform, opacity = options.opacity,
             shape = std::vector<Vec>(outline.begin(), outline.end())](const Strip& strip) {
                cairo_surface_flush(cairo_get_target(strip.cairo));
                CopyTransformedPixels(pixels, strip.canvas, transform, strip.clip, opacity, shape);
                cairo_surface_mark_dirty(cairo_get_target(strip.cairo));
            });
    }

    void CopyCorners(Texture& canvas, const SDL_Rect& area, int radius) override {
        Add(area, [pixels = static_cast<CairoTexture&>(canvas).pixels, area, radius](const Strip& strip) {
            constexpr double turn = std::numbers::pi / 2;
            cairo_t* const to = strip.cairo;
            cairo_set_source_surface(to, Wrap(pixels).get(), 0, 0);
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
        });
    }

    void Finish() override {
        FinishTextures();
        if (steps.empty()) return;
        int top = std::numeric_limits<int>::max();
        int bottom = 0;
        long pixels = 0;
        for (const Step& step : steps) {
            top = std::min(top, step.clip.y);
            bottom = std::max(bottom, step.clip.y + step.clip.h);
            pixels += static_cast<long>(step.clip.w) * step.clip.h;
        }
        const int count = pixels < minSharedPixels ? 1 : (bottom - top + stripHeight - 1) / stripHeight;
        const auto draw = [&](int i) {
            DrawStrip(top + (bottom - top) * i / count, top + (bottom - top) * (i + 1) / count);
        };
        Jobs::ParallelFor(count, draw);
        steps.clear();
    }

    Pixels Read(Texture& canvas) override {
        Finish();
        const Pixels& pixels = static_cast<CairoTexture&>(canvas).pixels;
        Pixels copy = Pixels::Make(pixels.width, pixels.height);
        std::memcpy(copy.data.get(), pixels.data.get(), pixels.Count() * 4);
        return copy;
    }

    Pixels ReadScaledDown(Texture& canvas, int factor) override {
        Finish();
        return ShrinkPixels(static_cast<CairoTexture&>(canvas).pixels, factor);
    }

    void Present(Texture& canvas, SDL_Point corner, std::span<const SDL_Rect> changed) override {
        SDL_Surface* const shown = windowPixels ? windowPixels->Get() : nullptr;
        if (!shown) return;
        Finish();
        const Pixels& pixels = static_cast<CairoTexture&>(canvas).pixels;
        std::vector<SDL_Rect> areas;
        for (const SDL_Rect& part : changed) areas.push_back(CopyToWindow(pixels, part, corner, *shown));
        if (changed.size() == 1 && changed[0].w == pixels.width && changed[0].h == pixels.height) {
            const int right = corner.x + pixels.width;
            const int bottom = corner.y + pixels.height;
            const std::array<SDL_Rect, 4> beside{{{0, 0, shown->w, corner.y},
                                                  {0, bottom, shown->w, shown->h - bottom},
                                                  {0, 0, corner.x, shown->h},
                                                  {right, 0, shown->w - right, shown->h}}};
            for (const SDL_Rect& bar : beside)
                if (bar.w > 0 && bar.h > 0) SDL_FillRect(shown, &bar, 0);
            areas = {{0, 0, shown->w, shown->h}};
        }
        windowPixels->Show(areas);
    }

    SDL_Point WindowSize() override {
        SDL_Point size{0, 0};
        SDL_GetWindowSizeInPixels(window, &size.x, &size.y);
        return size;
    }

  private:
    struct Step {
        Pixels target;
        SDL_Rect clip;
        std::function<void(const Strip&)> draw;
    };
    struct Drawing {
        Pixels pixels;
        DrawingFunction draw;
    };

    TexturePtr AddTo(std::vector<Drawing>& list, int width, int height, DrawingFunction draw) {
        // The thread that draws clears the memory, because the first access to it can take longer than drawing.
        Pixels pixels = Pixels::Reserve(width, height);
        list.push_back({pixels, std::move(draw)});
        return Upload(std::move(pixels));
    }

    static constexpr long minSharedPixels = 200'000;  // with fewer, waking other threads takes longer than drawing
    static constexpr int stripHeight = 96;

    void Add(const SDL_Rect& area, std::function<void(const Strip&)> draw) {
        if (const SDL_Rect part = Intersection(area, clip); part.w > 0 && part.h > 0)
            steps.push_back({target, part, std::move(draw)});
    }

    static SDL_Rect CopyToWindow(const Pixels& page, const SDL_Rect& part, SDL_Point corner, const SDL_Surface& shown) {
        const SDL_Rect to =
            Intersection({part.x + corner.x, part.y + corner.y, part.w, part.h}, {0, 0, shown.w, shown.h});
        const int count = static_cast<long>(to.w) * to.h < minSharedPixels ? 1 : (to.h + stripHeight - 1) / stripHeight;
        Jobs::ParallelFor(count, [&](int i) {
            const int top = to.y + to.h * i / count;
            const int bottom = to.y + to.h * (i + 1) / count;
            SDL_ConvertPixels(
                to.w, bottom - top, SDL_PIXELFORMAT_RGB888,
                page.data.get() + (top - corner.y) * page.width + to.x - corner.x, page.width * 4, shown.format->format,
                static_cast<char*>(shown.pixels) + top * shown.pitch + to.x * shown.format->BytesPerPixel, shown.pitch);
        });
        return to;
    }

    void DrawStrip(int top, int bottom) const {
        CairoPtr cairo{nullptr, cairo_destroy};
        const std::uint32_t* canvas = nullptr;
        for (const Step& step : steps) {
            const SDL_Rect part = Intersection(step.clip, {step.clip.x, top, step.clip.w, bottom - top});
            if (part.h <= 0) continue;
            if (canvas != step.target.data.get()) cairo = {cairo_create(Wrap(step.target).get()), cairo_destroy};
            canvas = step.target.data.get();
            cairo_reset_clip(cairo.get());
            cairo_rectangle(cairo.get(), part.x, part.y, part.w, part.h);
            cairo_clip(cairo.get());
            step.draw({cairo.get(), step.target, part});
        }
    }

    void FinishTextures() {
        const auto finish = [](const Drawing& drawing) {
            std::fill_n(drawing.pixels.data.get(), drawing.pixels.Count(), 0);
            DrawOnto(drawing.pixels, drawing.draw);
        };
        Jobs::ParallelFor(1 + static_cast<int>(drawings.size()), [&](int i) {
            if (i == 0)
                std::ranges::for_each(letters, finish);
            else
                finish(drawings[static_cast<std::size_t>(i - 1)]);
        });
        letters.clear();
        drawings.clear();
    }

    const Pixels& Tinted(CairoTexture& source, Color tint) {
        if (tint.r == 255 && tint.g == 255 && tint.b == 255) return source.pixels;
        FinishTextures();
        if (!source.tinted.data || source.tint != tint) {
            source.tinted = TintedCopy(source.pixels, tint);
            source.tint = tint;
        }
        return source.tinted;
    }

    SDL_Window* const window;
    const std::unique_ptr<WindowPixels> windowPixels;
    Pixels target;
    SDL_Rect clip{0, 0, 0, 0};
    std::vector<Drawing> drawings;  // drawn before anything is copied
    std::vector<Drawing> letters;
    std::vector<Step> steps;
    std::future<std::vector<Pixels>> expected;
    std::vector<Pixels> ready;
};

}  // namespace

std::unique_ptr<Renderer> MakeCairoRenderer(SDL_Window* window) { return std::make_unique<CairoRenderer>(window); }

}  // namespace Quenvel
