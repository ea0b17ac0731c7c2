#include <SDL2/SDL_image.h>
#include <fmt/format.h>
#include <librsvg/rsvg.h>

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <stdexcept>

#include "engine/render/loaded_picture.h"

namespace Quenvel {

namespace {

// If a picture has more pixels, only the visible part is drawn.
constexpr double maxWholePixels = 8e6;

// Even a small file can contain a huge picture. SDL refuses it if it can't allocate the pixels.
void LimitPictures() {
    constexpr std::size_t maxBytes = 128 << 20;
    SDL_SetMemoryFunctions([](std::size_t size) { return size > maxBytes ? nullptr : std::malloc(size); }, &std::calloc,
                           &std::realloc, &std::free);
}

struct Layer {
    virtual ~Layer() = default;
    virtual Vec Size() const = 0;
    virtual void Draw(cairo_t* cairo, double x, double y, double w, double h) = 0;
};

class SvgLayer final : public Layer {
  public:
    explicit SvgLayer(const std::string& bytes) {
        GError* error = nullptr;
        handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(bytes.data()), bytes.size(), &error);
        if (handle) return;
        const std::string reason = error->message;
        g_error_free(error);
        throw std::runtime_error(reason);
    }
    ~SvgLayer() override { g_object_unref(handle); }

    Vec Size() const override {
        double w = 0;
        double h = 0;
        if (!rsvg_handle_get_intrinsic_size_in_pixels(handle, &w, &h)) {
            gboolean hasBox = FALSE;
            RsvgRectangle box{};
            rsvg_handle_get_intrinsic_dimensions(handle, nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
            w = hasBox ? box.width : 100;
            h = hasBox ? box.height : 100;
        }
        return {static_cast<float>(w), static_cast<float>(h)};
    }
    void Draw(cairo_t* cairo, double x, double y, double w, double h) override {
        const RsvgRectangle area{x, y, w, h};
        GError* error = nullptr;
        if (rsvg_handle_render_document(handle, cairo, &area, &error)) return;
        const std::string reason = error->message;
        g_error_free(error);
        throw std::runtime_error(reason);
    }

  private:
    RsvgHandle* handle;
};

class RasterLayer final : public Layer {
  public:
    explicit RasterLayer(const std::string& bytes) {
        static std::once_flag started;
        std::call_once(started, [] {
            LimitPictures();
            IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP);
        });
        const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> raw{
            IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1), SDL_FreeSurface};
        const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> image{
            raw ? SDL_ConvertSurfaceFormat(raw.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr, SDL_FreeSurface};
        if (!image) throw std::runtime_error(SDL_GetError());
        surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, image->w, image->h);
        if (const cairo_status_t status = cairo_surface_status(surface); status != CAIRO_STATUS_SUCCESS)
            throw std::runtime_error(cairo_status_to_string(status));
        const int row = cairo_image_surface_get_stride(surface);
        SDL_PremultiplyAlpha(image->w, image->h, SDL_PIXELFORMAT_ARGB8888, image->pixels, image->pitch,
                             SDL_PIXELFORMAT_ARGB8888, cairo_image_surface_get_data(surface), row);
        cairo_surface_mark_dirty(surface);
    }
    ~RasterLayer() override { cairo_surface_destroy(surface); }

    Vec Size() const override {
        return {static_cast<float>(cairo_image_surface_get_width(surface)),
                static_cast<float>(cairo_image_surface_get_height(surface))};
    }
    void Draw(cairo_t* cairo, double x, double y, double w, double h) override {
        const Vec size = Size();
        cairo_save(cairo);
        cairo_translate(cairo, x, y);
        cairo_scale(cairo, w / static_cast<double>(size.x), h / static_cast<double>(size.y));
        cairo_set_source_surface(cairo, surface, 0, 0);
        cairo_pattern_set_extend(cairo_get_source(cairo), CAIRO_EXTEND_PAD);
        cairo_rectangle(cairo, 0, 0, static_cast<double>(size.x), static_cast<double>(size.y));
        cairo_fill(cairo);
        cairo_restore(cairo);
    }

  private:
    cairo_surface_t* surface;
};

class LightLayer final : public Layer {
  public:
    explicit LightLayer(Color tint) : color(tint) {}
    Vec Size() const override { return {1, 1}; }
    void Draw(cairo_t* cairo, double, double, double, double) override {
        cairo_surface_t* const surface = cairo_get_target(cairo);
        cairo_surface_flush(surface);
        const int row = cairo_image_surface_get_stride(surface) / 4;
        TintPixels({reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface)),
                    static_cast<std::size_t>(row * cairo_image_surface_get_height(surface))},
                   color);
        cairo_surface_mark_dirty(surface);
    }

  private:
    Color color;
};

class MirrorLayer final : public Layer {
  public:
    Vec Size() const override { return {1, 1}; }
    void Draw(cairo_t* cairo, double, double, double, double) override {
        cairo_surface_t* const surface = cairo_get_target(cairo);
        cairo_surface_flush(surface);
        const int width = cairo_image_surface_get_width(surface);
        const int stride = cairo_image_surface_get_stride(surface) / 4;
        auto* row = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface));
        for (int y = 0; y < cairo_image_surface_get_height(surface); ++y, row += stride) std::reverse(row, row + width);
        cairo_surface_mark_dirty(surface);
    }
};

std::unique_ptr<Layer> ReadLayer(const PictureSource& source) {
    try {
        const std::string bytes = source.read();
        if (bytes.starts_with(lightLayer))
            return std::make_unique<LightLayer>(Color::Parse(std::string_view(bytes).substr(lightLayer.size())));
        if (bytes == mirrorLayer) return std::make_unique<MirrorLayer>();
        const std::size_t start = bytes.find_first_not_of("\xEF\xBB\xBF \t\r\n");
        if (start == std::string::npos) throw std::runtime_error("it is empty");
        if (bytes[start] != '<') return std::make_unique<RasterLayer>(bytes);
        auto drawing = std::make_unique<SvgLayer>(bytes);
        const Vec size = drawing->Size();
        if (!(size.x > 0 && size.y > 0 && std::isfinite(size.x * size.y)))
            throw std::runtime_error("its size can't be used");
        return drawing;
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", source.key, error.what()));
    }
}

bool IsOpaque(const Pixels& pixels) {
    const std::uint32_t* const data = pixels.data.get();
    return std::all_of(data, data + pixels.Count(), [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

// Returns the smallest area that contains all the pixels that aren't transparent.
SDL_Rect FindVisibleArea(const Pixels& pixels) {
    int left = pixels.width;
    int right = 0;
    int top = pixels.height;
    int bottom = 0;
    for (int y = 0; y < pixels.height; ++y) {
        const std::uint32_t* row = pixels.data.get() + y * pixels.width;
        const auto isVisible = [](std::uint32_t pixel) { return pixel >> 24 != 0; };
        const auto first = std::find_if(row, row + pixels.width, isVisible);
        if (first == row + pixels.width) continue;
        const auto last =
            std::find_if(std::reverse_iterator(row + pixels.width), std::reverse_iterator(first), isVisible);
        left = std::min(left, static_cast<int>(first - row));
        right = std::max(right, static_cast<int>(last.base() - row));
        top = std::min(top, y);
        bottom = y + 1;
    }
    if (right == 0) return {0, 0, 1, 1};
    return {left, top, right - left, bottom - top};
}

Pixels Crop(const Pixels& pixels, const SDL_Rect& part) {
    Pixels result = Pixels::Make(part.w, part.h);
    for (int y = 0; y < part.h; ++y)
        std::memcpy(result.data.get() + y * part.w, pixels.data.get() + (part.y + y) * pixels.width + part.x,
                    static_cast<std::size_t>(part.w) * 4);
    return result;
}

}  // namespace

Vec ScaleToFit(Vec pictureSize, const Rect& view, Vec frame, PictureFit fit) {
    const Vec shown = view.IsEmpty() ? pictureSize : Vec{view.w, view.h};
    const Vec scale{frame.x / shown.x, frame.y / shown.y};
    if (fit == PictureFit::Stretch) return scale;
    const float both = fit == PictureFit::Cover ? std::max(scale.x, scale.y) : std::min(scale.x, scale.y);
    return {both, both};
}

constexpr int tileSize = 32;
static int TilesIn(int length) { return (length + tileSize - 1) / tileSize; }

void DecodedPicture::HashTiles() {
    tileHashes.assign(static_cast<std::size_t>(TilesIn(part.w) * TilesIn(part.h)), 0);
    for (int y = 0; y < part.h; ++y)
        for (int x = 0; x < part.w; x += tileSize) {
            const auto* const row = reinterpret_cast<const char*>(pixels.data.get() + y * part.w + x);
            const auto length = static_cast<std::size_t>(std::min(tileSize, part.w - x)) * 4;
            std::size_t& hash = tileHashes[static_cast<std::size_t>(y / tileSize * TilesIn(part.w) + x / tileSize)];
            hash = hash * 31 + std::hash<std::string_view>()({row, length});
        }
}

SDL_Rect DecodedPicture::Tile(std::size_t index) const {
    const int at = static_cast<int>(index);
    const int columns = TilesIn(part.w);
    return {part.x + at % columns * tileSize, part.y + at / columns * tileSize, tileSize, tileSize};
}

DecodedPicture DecodePicture(const std::vector<PictureSource>& sources, const PictureRequest& request) {
    std::vector<std::unique_ptr<Layer>> layers;
    for (const PictureSource& source : sources) layers.push_back(ReadLayer(source));

    DecodedPicture picture;
    picture.size = layers.front()->Size();
    const Vec scale = request.Scale(picture.size);
    const double w = std::max(1.0, std::round(static_cast<double>(picture.size.x * scale.x)));
    const double h = std::max(1.0, std::round(static_cast<double>(picture.size.y * scale.y)));
    if (!(w < 1e5 && h < 1e5)) throw std::runtime_error(fmt::format("{}: too large", sources.front().key));
    picture.width = static_cast<int>(w);
    picture.height = static_cast<int>(h);
    picture.part = {0, 0, picture.width, picture.height};
    if (w * h > maxWholePixels && !request.view.IsEmpty()) {
        picture.isWhole = false;
        const SDL_Rect inView{static_cast<int>(request.view.x * scale.x), static_cast<int>(request.view.y * scale.y),
                              static_cast<int>(request.view.w * scale.x) + 2,
                              static_cast<int>(request.view.h * scale.y) + 2};
        SDL_IntersectRect(&inView, &picture.part, &picture.part);
    }
    if (static_cast<double>(picture.part.w) * picture.part.h > 8 * maxWholePixels)
        throw std::runtime_error(fmt::format("{}: too large", sources.front().key));

    const auto draw = [&](cairo_t* cairo) {
        cairo_translate(cairo, -picture.part.x, -picture.part.y);
        for (const auto& layer : layers) {
            // Layers of another size are scaled to cover the first one, and centred on it.
            const Vec size = layer->Size();
            const double same = std::max(w / static_cast<double>(size.x), h / static_cast<double>(size.y));
            const bool isStretched = request.fit == PictureFit::Stretch;
            const double drawnWidth = isStretched ? w : static_cast<double>(size.x) * same;
            const double drawnHeight = isStretched ? h : static_cast<double>(size.y) * same;
            layer->Draw(cairo, (w - drawnWidth) / 2, (h - drawnHeight) / 2, drawnWidth, drawnHeight);
        }
    };
    picture.pixels = DrawPixels(picture.part.w, picture.part.h, draw);
    BlurPixels(picture.pixels, request.blur);
    picture.pixels.isOpaque = IsOpaque(picture.pixels);
    if (!picture.pixels.isOpaque) {
        const SDL_Rect visible = FindVisibleArea(picture.pixels);
        if (visible.w < picture.part.w || visible.h < picture.part.h) {
            picture.pixels = Crop(picture.pixels, visible);
            picture.part = {picture.part.x + visible.x, picture.part.y + visible.y, visible.w, visible.h};
        }
    }
    return picture;
}

}  // namespace Quenvel
