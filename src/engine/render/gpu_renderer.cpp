#include <SDL2/SDL_hints.h>
#include <SDL2/SDL_render.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <map>
#include <numbers>

#include "engine/render/renderer.h"
#include "engine/render/sdl_rects.h"

namespace Quenvel {

namespace {

// Draws over the canvas. The textures have premultiplied alpha, like all images of Cairo.
SDL_BlendMode Over() {
    static const SDL_BlendMode mode =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    return mode;
}
// Keeps the pixels of the canvas as far as the mask is opaque.
SDL_BlendMode Mask() {
    static const SDL_BlendMode mode =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    return mode;
}

class GpuTexture final : public Texture {
  public:
    GpuTexture(SDL_Texture* made, int w, int h, bool opaque) : Texture(w, h, opaque), handle(made) {}
    ~GpuTexture() override { GpuTexture::Drop(); }
    void Drop() override {
        if (handle) SDL_DestroyTexture(handle);
        handle = nullptr;
    }
    bool IsGone() const override { return !handle; }
    SDL_Texture* handle;
};

SDL_Texture* HandleOf(Texture& texture) { return static_cast<GpuTexture&>(texture).handle; }

class GpuRenderer final : public Renderer {
  public:
    explicit GpuRenderer(SDL_Renderer* made) : renderer(made) {}
    ~GpuRenderer() override {
        masks.clear();
        DropAll();
        SDL_DestroyRenderer(renderer);
    }

    TexturePtr Upload(Pixels pixels) override {
        TexturePtr texture = Make(pixels.width, pixels.height, pixels.isOpaque, SDL_TEXTUREACCESS_STATIC);
        SDL_UpdateTexture(HandleOf(*texture), nullptr, pixels.data.get(), pixels.width * 4);
        return texture;
    }
    TexturePtr MakeCanvas(int width, int height) override {
        return Make(width, height, true, SDL_TEXTUREACCESS_TARGET);
    }

    void DrawInto(Texture& canvas) override {
        target = HandleOf(canvas);
        SDL_SetRenderTarget(renderer, target);
    }
    void ClipTo(const SDL_Rect& area) override {
        clip = area;
        SDL_RenderSetClipRect(renderer, &clip);
    }

    void Fill(const SDL_Rect& area, Color color, float opacity) override {
        SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
        SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, Part(color.a, opacity));
        SDL_RenderFillRect(renderer, &area);
    }

    void FillWithPixel(const SDL_Rect& area, Texture& texture, SDL_Point pixel, float opacity) override {
        Copy(texture, {pixel.x, pixel.y, 1, 1}, area, {.opacity = opacity});
    }

    void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, const CopyOptions& options) override {
        SDL_RenderCopy(renderer, Prepare(texture, options), &from, &to);
    }

    void CopyTransformed(Texture& texture, const Transform& transform, const CopyOptions& options,
                         std::span<const Vec> outline) override {
        const float w = static_cast<float>(texture.width);
        const float h = static_cast<float>(texture.height);
        const std::array<Vec, 4> whole{{{0, 0}, {w, 0}, {w, h}, {0, h}}};
        if (outline.empty()) outline = whole;
        const auto [left, right] = std::ranges::minmax(outline, {}, &Vec::x);
        const auto [top, bottom] = std::ranges::minmax(outline, {}, &Vec::y);
        const Vec middle = (Vec{left.x, top.y} + Vec{right.x, bottom.y}) * 0.5f;
        // Half a pixel of the canvas, in pixels of the texture. The edges fade out over the width of one pixel, so that
        // they look smooth.
        const Vec half{0.5f / std::hypot(transform.right.x, transform.right.y),
                       0.5f / std::hypot(transform.down.x, transform.down.y)};
        const SDL_Color color{Part(options.tint.r, options.opacity), Part(options.tint.g, options.opacity),
                              Part(options.tint.b, options.opacity), Part(255, options.opacity)};
        std::vector<SDL_Vertex> points;  // for each point of the outline, one inside and one outside
        std::vector<int> triangles;
        const auto add = [&](Vec point, SDL_Color shown) {
            const Vec at = transform.Map(point);
            points.push_back(
                {{at.x, at.y}, shown, {std::clamp(point.x / w, 0.f, 1.f), std::clamp(point.y / h, 0.f, 1.f)}});
        };
        const int count = static_cast<int>(outline.size());
        for (int i = 0; i < count; ++i) {
            const Vec point = outline[static_cast<std::size_t>(i)];
            const Vec away{std::copysign(half.x, point.x - middle.x), std::copysign(half.y, point.y - middle.y)};
            add(point - away, color);
            add(point + away, {0, 0, 0, 0});
            const int next = (i + 1) % count;
            triangles.insert(triangles.end(),
                             {0, 2 * i, 2 * next, 2 * i, 2 * next, 2 * next + 1, 2 * i, 2 * next + 1, 2 * i + 1});
        }
        SDL_Texture* const handle = HandleOf(texture);
        SDL_SetTextureBlendMode(handle, Over());
        SDL_RenderGeometry(renderer, handle, points.data(), static_cast<int>(points.size()), triangles.data(),
                           static_cast<int>(triangles.size()));
    }

    void CopyCorners(Texture& canvas, const SDL_Rect& area, int radius) override {
        const auto onPage = Corners(area, radius);
        const auto inMask = Corners({0, 0, 2 * radius, 2 * radius}, radius);
        auto& [mask, cut] = masks[radius];
        if (!mask || mask->IsGone() || cut->IsGone()) {
            mask = Upload(DrawPixels(2 * radius, 2 * radius, [radius](cairo_t* cairo) {
                cairo_paint(cairo);
                cairo_set_operator(cairo, CAIRO_OPERATOR_DEST_OUT);
                cairo_arc(cairo, radius, radius, radius, 0, 2 * std::numbers::pi);
                cairo_fill(cairo);
            }));
            cut = Make(2 * radius, 2 * radius, false, SDL_TEXTUREACCESS_TARGET);
        }
        Use(*mask);
        Use(*cut);
        SDL_Texture* const page = target;
        SDL_SetRenderTarget(renderer, HandleOf(*cut));
        for (std::size_t i = 0; i < 4; ++i) SDL_RenderCopy(renderer, Prepare(canvas, {}), &onPage[i], &inMask[i]);
        SDL_SetTextureBlendMode(HandleOf(*mask), Mask());
        SDL_RenderCopy(renderer, HandleOf(*mask), nullptr, nullptr);
        SDL_SetRenderTarget(renderer, page);
        SDL_RenderSetClipRect(renderer, &clip);  // changing the target resets it
        for (std::size_t i = 0; i < 4; ++i) SDL_RenderCopy(renderer, Prepare(*cut, {}), &inMask[i], &onPage[i]);
    }

    Pixels Read(Texture& canvas) override {
        Pixels pixels = Pixels::Make(canvas.width, canvas.height);
        SDL_SetRenderTarget(renderer, HandleOf(canvas));
        SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.data.get(), pixels.width * 4);
        return pixels;
    }

    Pixels ReadScaledDown(Texture& canvas, int factor) override {
        const TexturePtr small =
            MakeCanvas((canvas.width + factor - 1) / factor, (canvas.height + factor - 1) / factor);
        SDL_Texture* const page = target;
        SDL_SetRenderTarget(renderer, HandleOf(*small));
        SDL_RenderCopy(renderer, Prepare(canvas, {}), nullptr, nullptr);
        Pixels pixels = Read(*small);
        SDL_SetRenderTarget(renderer, page);
        return pixels;
    }

    void Present(Texture& canvas, SDL_Point corner, std::span<const SDL_Rect>) override {
        SDL_SetRenderTarget(renderer, nullptr);
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        const SDL_Rect to{corner.x, corner.y, canvas.width, canvas.height};
        SDL_RenderCopy(renderer, Prepare(canvas, {}), nullptr, &to);
        SDL_RenderPresent(renderer);
    }

    SDL_Point WindowSize() override {
        SDL_Point size{0, 0};
        SDL_SetRenderTarget(renderer, nullptr);
        SDL_GetRendererOutputSize(renderer, &size.x, &size.y);
        return size;
    }

  private:
    static Uint8 Part(std::uint8_t value, float part) {
        return static_cast<Uint8>(std::lround(static_cast<float>(value) * part));
    }

    TexturePtr Make(int width, int height, bool isOpaque, int access) {
        SDL_Texture* const handle = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, access, width, height);
        if (!handle) spdlog::error("Cannot create a texture of {} x {}: {}", width, height, SDL_GetError());
        SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
        return Register(std::make_shared<GpuTexture>(handle, width, height, isOpaque));
    }

    SDL_Texture* Prepare(Texture& texture, const CopyOptions& options) {
        SDL_Texture* const handle = HandleOf(texture);
        SDL_SetTextureBlendMode(handle, texture.isOpaque && options.opacity >= 1 ? SDL_BLENDMODE_NONE : Over());
        SDL_SetTextureColorMod(handle, Part(options.tint.r, options.opacity), Part(options.tint.g, options.opacity),
                               Part(options.tint.b, options.opacity));
        SDL_SetTextureAlphaMod(handle, Part(255, options.opacity));
        return handle;
    }

    SDL_Renderer* renderer;
    SDL_Texture* target = nullptr;
    SDL_Rect clip{0, 0, 0, 0};
    std::map<int, std::pair<TexturePtr, TexturePtr>> masks;  // by radius: the corners' shape, and a canvas to cut them
};

}  // namespace

std::unique_ptr<Renderer> MakeGpuRenderer(SDL_Window* window) {
#ifdef __linux__
    // Software drivers are slower than Cairo, and take 0.1 seconds to start.
    if (!std::filesystem::exists("/dev/dri") && !SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return nullptr;
#endif
    SDL_Renderer* const renderer = SDL_CreateRenderer(
        window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE);
    if (!renderer) return nullptr;
    return std::make_unique<GpuRenderer>(renderer);
}

}  // namespace Quenvel
