#include "engine/render/screen.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <spdlog/spdlog.h>

#include <atomic>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <stdexcept>

#include "engine/render/damage.h"
#include "engine/render/display_list.h"
#include "engine/render/page.h"
#include "engine/render/textures.h"

namespace Quenvel {

namespace {

constexpr std::size_t textureBudget = 48 << 20;

bool HasDisplay() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
        const std::string driver = SDL_GetCurrentVideoDriver();
        if (driver != "dummy" && driver != "offscreen") return true;
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    return false;
}

// Drawing libraries that only play a GPU are slower than plain copies, and take a tenth of a second to start.
bool HasGpu() {
#ifdef __linux__
    return std::filesystem::exists("/dev/dri");
#else
    return true;
#endif
}

}  // namespace

struct Screen::Inner {
    SDL_Window* window = nullptr;
    SDL_Surface* surface = nullptr;  // the software renderer asks for one when there is no window
    SDL_Renderer* renderer = nullptr;
    bool isSoftware = true;
    std::unique_ptr<Textures> textures;
    std::unique_ptr<Page> page;
    SDL_Rect pagePlace{0, 0, 0, 0};  // in the window, in pixels
    float scale = 0;                 // pixels to a unit
    std::atomic<bool> isExposed = true;

    DisplayList list;
    std::vector<PaintItem> last;
    Statistics statistics;

    ~Inner();
    static int NoteExposure(void* self, SDL_Event* event) {
        if (event->type == SDL_WINDOWEVENT) static_cast<Inner*>(self)->isExposed = true;
        return 1;
    }
    void OpenWindow(const std::string& title);
    void FitPage(int width, int height);
    void ChooseVersions(Damage& damage);
    void Present();
};

Screen::Screen(const ScreenOptions& options) : inner(std::make_unique<Inner>()) {
    if (!options.isOffscreen && HasDisplay()) {
        inner->OpenWindow(options.title);
    } else {
        inner->surface = SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_RGB888);
        inner->renderer = SDL_CreateSoftwareRenderer(inner->surface);
    }
    if (!inner->renderer) throw std::runtime_error(fmt::format("No screen: {}", SDL_GetError()));
    inner->textures = std::make_unique<Textures>(inner->renderer);
    if (!inner->window)
        inner->FitPage(static_cast<int>(std::lround(width * options.scale)),
                       static_cast<int>(std::lround(height * options.scale)));
}

Screen::~Screen() = default;

Screen::Inner::~Inner() {
    SDL_DelEventWatch(&Inner::NoteExposure, this);
    page.reset();
    textures.reset();
    if (renderer) SDL_DestroyRenderer(renderer);
    if (surface) SDL_FreeSurface(surface);
    if (window) {
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

void Screen::Inner::OpenWindow(const std::string& title) {
    SDL_Rect room{0, 0, 1080, 1920};
    SDL_GetDisplayUsableBounds(0, &room);
    const float fitting = std::min(static_cast<float>(room.w) / width, static_cast<float>(room.h) * 0.92f / height);
    const float part = std::min(1.f, fitting);
    window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(width * part),
                         static_cast<int>(height * part), SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) return;
    SDL_SetWindowMinimumSize(window, 270, 480);
    if (HasGpu()) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
    SDL_RendererInfo info{};
    if (renderer) SDL_GetRendererInfo(renderer, &info);
    isSoftware = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
    SDL_AddEventWatch(&Inner::NoteExposure, this);
}

void Screen::Inner::FitPage(int outputWidth, int outputHeight) {
    const float fitting = std::min(static_cast<float>(outputWidth) / width, static_cast<float>(outputHeight) / height);
    const int pageWidth = std::max(1, static_cast<int>(std::lround(width * fitting)));
    const int pageHeight = std::max(1, static_cast<int>(std::lround(height * fitting)));
    pagePlace = {(outputWidth - pageWidth) / 2, (outputHeight - pageHeight) / 2, pageWidth, pageHeight};
    if (page && page->Width() == pageWidth && page->Height() == pageHeight) return;
    scale = fitting;
    page.reset();
    page = std::make_unique<Page>(renderer, pageWidth, pageHeight, isSoftware);
    last.clear();
}

Painter& Screen::BeginFrame() {
    if (inner->window) {
        int outputWidth = 0;
        int outputHeight = 0;
        SDL_GetRendererOutputSize(inner->renderer, &outputWidth, &outputHeight);
        inner->FitPage(outputWidth, outputHeight);
    }
    inner->list.Begin(inner->page->Width(), inner->page->Height(), inner->scale);
    return inner->list;
}

// Decides for what size each texture is made, and takes the pictures that have arrived.
void Screen::Inner::ChooseVersions(Damage& damage) {
    ItemsBefore before(last);
    bool hasPictureArrived = false;
    for (PaintItem& item : list.Items()) {
        if (item.Is<Keep>() || item.Is<LayBack>()) continue;
        // Textures are drawn for the size at which a thing rests; while it grows or shrinks they are stretched.
        const PaintItem* const earlier = before.Find(item);
        const float size = item.place.Scale();
        item.sharpness = !earlier ? scale : earlier->place.Scale() == size ? size : earlier->sharpness;

        if (auto* const shown = std::get_if<ShownPicture>(&item.content)) {
            const PictureLook& look = shown->look;
            PictureRequest request{static_cast<int>(std::lround(item.rect.w * item.sharpness)),
                                   static_cast<int>(std::lround(item.rect.h * item.sharpness)), look.fit, look.view};
            if (look.effect == PictureEffect::Blur)
                request.blur = static_cast<int>(std::lround(std::ceil(look.strength * 6) / 6 * strongestBlur * scale));
            shown->version = static_cast<LoadedPicture&>(*shown->picture).Find(request);
            if (look.effect == PictureEffect::CrossFade && look.other && look.strength > 0)
                shown->other = static_cast<LoadedPicture&>(*look.other).Find(request);
            if (earlier && shown->version && !std::get<ShownPicture>(earlier->content).version)
                hasPictureArrived = true;
        } else if (item.Is<ShownBackdrop>()) {
            if (hasPictureArrived) page->ForgetBackdrop(item.id);
            if (!page->HasBackdrop(item)) damage.Add({0, 0, page->Width(), page->Height()});
        }
    }
}

bool Screen::EndFrame() {
    const auto start = std::chrono::steady_clock::now();
    Damage damage;
    if (inner->last.empty()) damage.Add({0, 0, inner->page->Width(), inner->page->Height()});
    inner->ChooseVersions(damage);
    AddChanges(damage, inner->last, inner->list.Items());

    inner->statistics = {.items = static_cast<int>(inner->list.Items().size())};
    for (const SDL_Rect& part : damage.Parts()) {
        inner->page->Draw(inner->list.Items(), part);
        inner->statistics.drawnPixels += part.w * part.h;
    }
    const bool isDrawn = !damage.Parts().empty();
    if (isDrawn) {
        std::swap(inner->last, inner->list.Items());
        inner->page->Tidy(inner->last);
        inner->textures->DropUnused(textureBudget);
        inner->statistics.textureBytes = inner->textures->Bytes();
    }
    const bool wasCovered = inner->isExposed.exchange(false);
    if (inner->window && (isDrawn || wasCovered)) inner->Present();
    const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    inner->statistics.milliseconds = taken.count();
    return isDrawn;
}

void Screen::Inner::Present() {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    SDL_SetTextureAlphaMod(page->Canvas(), 255);
    SDL_SetTextureBlendMode(page->Canvas(), SDL_BLENDMODE_NONE);
    SDL_RenderCopy(renderer, page->Canvas(), nullptr, &pagePlace);
    SDL_RenderPresent(renderer);
}

SDL_Window* Screen::Window() const { return inner->window; }

Vec Screen::ToUnits(Vec windowPoint) const {
    float density = 1;
    if (inner->window) {
        int points = 0;
        int pixels = 0;
        SDL_GetWindowSize(inner->window, &points, nullptr);
        SDL_GetRendererOutputSize(inner->renderer, &pixels, nullptr);
        density = static_cast<float>(pixels) / static_cast<float>(std::max(1, points));
    }
    const Vec corner{static_cast<float>(inner->pagePlace.x), static_cast<float>(inner->pagePlace.y)};
    return (windowPoint * density - corner) * (1 / inner->scale);
}

Screen::Image Screen::ReadPixels() const {
    Image image{inner->page->Width(), inner->page->Height(), {}};
    image.pixels.resize(static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height));
    SDL_SetRenderTarget(inner->renderer, inner->page->Canvas());
    SDL_RenderReadPixels(inner->renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, image.pixels.data(), image.width * 4);
    SDL_SetRenderTarget(inner->renderer, nullptr);
    for (std::uint32_t& pixel : image.pixels) pixel |= 0xff000000;
    return image;
}

bool Screen::SavePicture(const std::string& path) const {
    Image image = ReadPixels();
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(image.pixels.data(), image.width, image.height, 32,
                                                              image.width * 4, SDL_PIXELFORMAT_RGB888);
    const bool isSaved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    if (!isSaved) spdlog::error("Picture of the screen to {}: {}", path, SDL_GetError());
    SDL_FreeSurface(surface);
    return isSaved;
}

const Screen::Statistics& Screen::LastFrame() const { return inner->statistics; }

}  // namespace Quenvel
