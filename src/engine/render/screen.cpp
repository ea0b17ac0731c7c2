#include "engine/render/screen.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <spdlog/spdlog.h>

#include <chrono>
#include <cmath>
#include <stdexcept>

#include "engine/render/display_list.h"
#include "engine/render/page.h"
#include "engine/render/textures.h"

namespace Quenvel {

struct Screen::Inner {
    SDL_Window* window = nullptr;
    SDL_Surface* surface = nullptr;  // what the software renderer asks for when there is no window
    SDL_Renderer* renderer = nullptr;
    std::unique_ptr<Textures> textures;
    std::unique_ptr<Page> page;
    float scale = 1;
    DisplayList list;
    std::vector<PaintItem> last;
    Statistics statistics;
};

Screen::Screen(const ScreenOptions& options) : inner(std::make_unique<Inner>()) {
    inner->scale = options.scale;
    inner->surface = SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_RGB888);
    inner->renderer = SDL_CreateSoftwareRenderer(inner->surface);
    if (!inner->renderer) throw std::runtime_error(SDL_GetError());
    inner->textures = std::make_unique<Textures>(inner->renderer);
    inner->page = std::make_unique<Page>(inner->renderer, static_cast<int>(std::lround(width * inner->scale)),
                                         static_cast<int>(std::lround(height * inner->scale)));
}

Screen::~Screen() {
    inner->page.reset();
    inner->textures.reset();
    SDL_DestroyRenderer(inner->renderer);
    SDL_FreeSurface(inner->surface);
}

Painter& Screen::BeginFrame() {
    inner->list.Begin(inner->page->Width(), inner->page->Height(), inner->scale);
    return inner->list;
}

bool Screen::EndFrame() {
    for (PaintItem& item : inner->list.Items())
        if (auto* shown = std::get_if<ShownPicture>(&item.content)) {
            const PictureRequest request{static_cast<int>(std::lround(item.rect.w * item.sharpness)),
                                         static_cast<int>(std::lround(item.rect.h * item.sharpness)), shown->look.fit,
                                         shown->look.view};
            shown->version = static_cast<LoadedPicture&>(*shown->picture).Find(request);
            if (shown->look.other) shown->other = static_cast<LoadedPicture&>(*shown->look.other).Find(request);
        }
    if (inner->list.Items() == inner->last) return false;
    inner->page->Draw(inner->list.Items(), {0, 0, inner->page->Width(), inner->page->Height()});
    std::swap(inner->last, inner->list.Items());
    return true;
}

bool Screen::HasWindow() const { return inner->window != nullptr; }
Vec Screen::ToUnits(Vec windowPoint) const { return windowPoint * (1 / inner->scale); }

Screen::Image Screen::ReadPixels() {
    Image image{inner->page->Width(), inner->page->Height(), {}};
    image.pixels.resize(static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height));
    SDL_SetRenderTarget(inner->renderer, inner->page->Canvas().handle);
    SDL_RenderReadPixels(inner->renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, image.pixels.data(), image.width * 4);
    SDL_SetRenderTarget(inner->renderer, nullptr);
    for (std::uint32_t& pixel : image.pixels) pixel |= 0xff000000;
    return image;
}

bool Screen::SavePicture(const std::string& path) {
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
