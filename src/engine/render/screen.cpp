#include "engine/render/screen.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <spdlog/spdlog.h>

#include <atomic>
#include <chrono>

#include "engine/render/damage.h"
#include "engine/render/display_list.h"
#include "engine/render/page.h"
#include "engine/render/renderer.h"
#include "engine/render/sdl_rects.h"
#include "engine/render/window_background.h"

namespace Quenvel {

namespace {

constexpr std::size_t texturePages = 6;               // the memory limit for textures, as a number of pages
constexpr std::chrono::milliseconds settleTime{150};  // from the last resize until textures are created for the size
constexpr Vec minSize{1080, 1920};
constexpr Vec maxSize{minSize.y * 3 / 4, minSize.x * 21 / 9};

SDL_Window* OpenWindow(const ScreenOptions& options) {
    SDL_Rect display{0, 0, Round(options.size.x), Round(options.size.y)};
    SDL_GetDisplayUsableBounds(0, &display);
    const float part = std::min(
        {1.f, static_cast<float>(display.w) / options.size.x, static_cast<float>(display.h) * 0.92f / options.size.y});
    SDL_Window* const window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                                Round(options.size.x * part), Round(options.size.y * part),
                                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) SDL_SetWindowMinimumSize(window, 270, 360);
    return window;
}

}  // namespace

struct Screen::Inner {
    SDL_Window* window = nullptr;
    std::unique_ptr<Renderer> renderer;
    SDL_Rect pageArea{0, 0, 0, 0};  // within the window, in pixels
    Vec units;                      // the size of the page
    float scale = 1;                // pixels per unit
    std::unique_ptr<Page> page;
    std::chrono::steady_clock::time_point resizedAt;  // when the size last changed
    std::atomic<bool> isExposed = true;
    std::atomic<bool> hasLostTextures = false;

    DisplayList list;
    std::vector<PaintItem> last;
    Statistics statistics;

    ~Inner();
    void FitTo(SDL_Point size);
    void ForgetOutdatedBackdrops();
    void ChooseVersions();
    bool IsPictureLoading() const;
    void DrawChanges(std::span<const PaintItem> before, std::span<const PaintItem> now, Damage& drawn);
    static int NoteEvent(void* self, SDL_Event* event) {
        auto& inner = *static_cast<Inner*>(self);
        if (event->type == SDL_WINDOWEVENT) inner.isExposed = true;
        if (event->type == SDL_RENDER_TARGETS_RESET || event->type == SDL_RENDER_DEVICE_RESET)
            inner.hasLostTextures = true;
        return 1;
    }
};

bool Screen::HasDisplay() {
    // By default, SDL keeps the screen from sleeping and turns off the desktop's effects, as for a film.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (driver != "dummy" && driver != "offscreen") return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}

Screen::Screen(const ScreenOptions& options) : inner(std::make_unique<Inner>()) {
    inner->window = options.window;
    if (!inner->window && !options.isOffscreen && HasDisplay()) inner->window = OpenWindow(options);
    if (!inner->window) {
        inner->renderer = MakeCairoRenderer(nullptr);
        Resize(options.size * options.scale);
        return;
    }
    inner->renderer = MakeGpuRenderer(inner->window);
    if (!inner->renderer) inner->renderer = MakeCairoRenderer(inner->window);
    inner->FitTo(inner->renderer->WindowSize());
    SetBlackBackground(inner->window);
    SDL_AddEventWatch(&Inner::NoteEvent, inner.get());
}

Screen::~Screen() = default;

Screen::Inner::~Inner() {
    page.reset();
    renderer.reset();
    if (!window) return;
    SDL_DelEventWatch(&Inner::NoteEvent, this);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Screen::Inner::FitTo(SDL_Point size) {
    const Vec available{std::max(1.f, static_cast<float>(size.x)), std::max(1.f, static_cast<float>(size.y))};
    units = {std::clamp(minSize.y * available.x / available.y, minSize.x, maxSize.x),
             std::clamp(minSize.x * available.y / available.x, minSize.y, maxSize.y)};
    const float fitting = std::min(available.x / units.x, available.y / units.y);
    const int w = std::max(1, Round(units.x * fitting));
    const int h = std::max(1, Round(units.y * fitting));
    const SDL_Rect newArea{(size.x - w) / 2, (size.y - h) / 2, w, h};
    if (newArea == pageArea) return;
    if (pageArea.w == 0) renderer->ExpectCanvases(w, h, 3);  // for the page and for the first groups that fade
    pageArea = newArea;
    scale = fitting;
    if (page) resizedAt = std::chrono::steady_clock::now();
    page.reset();
}

Vec Screen::Size() const { return inner->units; }

void Screen::FollowWindow() {
    if (inner->window) inner->FitTo(inner->renderer->WindowSize());
}

void Screen::Resize(Vec pixels, bool isDragging) {
    inner->FitTo({Round(pixels.x), Round(pixels.y)});
    if (isDragging) return;
    inner->last.clear();
    inner->resizedAt = {};
}

Painter& Screen::BeginFrame() {
    if (inner->hasLostTextures.exchange(false)) {
        inner->renderer->DropAll();
        inner->page.reset();
        inner->last.clear();
    }
    inner->list.Begin(inner->pageArea.w, inner->pageArea.h, inner->scale);
    return inner->list;
}

// If a window has closed, the backdrops above it still show it. This happens if a new window opens before the old one
// has closed.
void Screen::Inner::ForgetOutdatedBackdrops() {
    bool isGone = false;
    for (const PaintItem& item : last) {
        if (!item.Is<ShownBackdrop>()) continue;
        if (isGone) page->ForgetBackdrop(item.id);
        isGone = isGone || std::ranges::none_of(list.Items(), [&](const PaintItem& now) {
                     return now.id == item.id && now.Is<ShownBackdrop>();
                 });
    }
}

// Chooses the size of each texture, and the version of each picture that this frame shows.
void Screen::Inner::ChooseVersions() {
    PreviousItems before(last);
    bool hasNewPicture = false;
    const bool isDragging = std::chrono::steady_clock::now() - resizedAt < settleTime;
    for (PaintItem& item : list.Items()) {
        if (item.Is<GroupBegin>() || item.Is<GroupEnd>()) continue;
        // Textures are created for the final size of an item. They are stretched while the size of the item or the
        // window changes.
        const PaintItem* const earlier = before.Find(item);
        const float size = item.transform.Scale();
        item.textureScale = !earlier                                            ? scale
                            : earlier->transform.Scale() == size && !isDragging ? size
                                                                                : earlier->textureScale;

        if (auto* const shown = std::get_if<ShownPicture>(&item.content)) {
            const PictureLook& look = shown->look;
            PictureRequest request{static_cast<int>(std::lround(item.rect.w * item.textureScale)),
                                   static_cast<int>(std::lround(item.rect.h * item.textureScale)), look.fit, look.view};
            if (look.effect == PictureEffect::Blur)
                request.blur =
                    static_cast<int>(std::lround(std::ceil(look.strength * 6) / 6 * maxBlur * item.textureScale));
            shown->version = static_cast<LoadedPicture&>(*shown->picture).Find(request, !isDragging);
            if (look.effect == PictureEffect::CrossFade && look.other && look.strength > 0)
                shown->other = static_cast<LoadedPicture&>(*look.other).Find(request, !isDragging);
            for (const LoadedPicture::VersionPtr& version : {shown->version, shown->other})
                if (version && version->texture) renderer->Use(*version->texture);
            item.area = VisiblePart(item);
            const auto* const lastShown = earlier ? &std::get<ShownPicture>(earlier->content) : nullptr;
            const bool hasLoaded =
                lastShown && lastShown->picture == shown->picture && lastShown->version != shown->version;
            const bool hasFadeEnded = lastShown && lastShown->other && !shown->other;
            hasNewPicture = hasNewPicture || hasLoaded || hasFadeEnded;
        } else if (item.Is<ShownBackdrop>() && hasNewPicture) {
            page->ForgetBackdrop(item.id);
        }
    }
}

bool Screen::Inner::IsPictureLoading() const {
    return std::ranges::any_of(list.Items(), [](const PaintItem& item) {
        const auto* const shown = std::get_if<ShownPicture>(&item.content);
        return shown && !shown->version && !shown->picture->HasFailed();
    });
}

void Screen::Inner::DrawChanges(std::span<const PaintItem> before, std::span<const PaintItem> now, Damage& drawn) {
    Damage damage;
    if (before.empty()) damage.Add(page->Area());
    AddChanges(damage, before, now);
    for (const SDL_Rect& part : damage.Parts()) {
        if (!before.empty() && Page::LooksSame(before, now, part)) continue;
        page->Draw(now, part);
        drawn.Add(part);
        statistics.drawnPixels += part.w * part.h;
    }
}

bool Screen::EndFrame(bool waitsForPictures) {
    const auto start = std::chrono::steady_clock::now();
    Inner& in = *inner;
    // SDL discards drawing to a hidden window, so the page isn't updated until the window is visible again.
    if (in.window && (SDL_GetWindowFlags(in.window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) != 0) return false;
    in.renderer->NextFrame();
    const bool isNewPage = !in.page;
    if (isNewPage) in.page = std::make_unique<Page>(*in.renderer, in.pageArea.w, in.pageArea.h);
    in.renderer->Use(in.page->Canvas());  // also if this frame changes nothing
    in.ForgetOutdatedBackdrops();
    in.ChooseVersions();
    if (waitsForPictures && !isNewPage && in.IsPictureLoading()) return false;
    const std::span<const PaintItem> items = in.list.Items();
    in.statistics = {.items = static_cast<int>(items.size())};
    Damage damage;
    std::span<const PaintItem> onPage;
    if (!isNewPage) onPage = in.last;
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (!items[i].Is<ShownBackdrop>() || in.page->HasBackdrop(items[i])) continue;
        // Draw the items below the backdrop. Most of them are unchanged since the last frame. Groups that begin with
        // the backdrop are empty so far.
        std::size_t below = i;
        while (below > 0 && items[below - 1].Is<GroupBegin>()) --below;
        in.DrawChanges(onPage, items.first(below), damage);
        in.page->TakeBackdrop(items[i]);
        onPage = items.first(below);
    }
    in.DrawChanges(onPage, items, damage);
    in.renderer->Finish();
    const bool isDrawn = !damage.Parts().empty();
    std::swap(in.last, in.list.Items());
    in.page->Tidy(in.last);
    if (isDrawn) in.renderer->DropUnused(texturePages * in.page->Canvas().Bytes());
    if (in.isExposed.exchange(false)) damage.Add(in.page->Area());
    if (in.window && !damage.Parts().empty())
        in.renderer->Present(in.page->Canvas(), {in.pageArea.x, in.pageArea.y}, damage.Parts());
    const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    in.statistics.milliseconds = taken.count();
    return isDrawn;
}

SDL_Window* Screen::Window() const { return inner->window; }

Vec Screen::ToUnits(Vec windowPoint) const {
    float density = 1;
    if (inner->window) {
        int points = 0;
        SDL_GetWindowSize(inner->window, &points, nullptr);
        density = static_cast<float>(inner->renderer->WindowSize().x) / static_cast<float>(std::max(1, points));
    }
    const Vec corner{static_cast<float>(inner->pageArea.x), static_cast<float>(inner->pageArea.y)};
    return (windowPoint * density - corner) * (1 / inner->scale);
}

float Screen::PixelsPerUnit() const { return inner->scale; }

Screen::Image Screen::ReadPixels() const {
    Image image{inner->pageArea.w, inner->pageArea.h, {}};
    if (!inner->page) {
        image.pixels.resize(static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height), 0xff000000);
        return image;
    }
    const Pixels pixels = inner->renderer->Read(inner->page->Canvas());
    image.pixels.assign(pixels.data.get(), pixels.data.get() + pixels.Count());
    for (std::uint32_t& pixel : image.pixels) pixel |= 0xff000000;
    return image;
}

bool Screen::SavePicture(const std::string& path) const {
    Image image = ReadPixels();
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(image.pixels.data(), image.width, image.height, 32,
                                                              image.width * 4, SDL_PIXELFORMAT_RGB888);
    const bool isSaved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    if (!isSaved) spdlog::error("Cannot save the screenshot {}: {}", path, SDL_GetError());
    SDL_FreeSurface(surface);
    return isSaved;
}

const Screen::Statistics& Screen::LastFrame() const { return inner->statistics; }
std::size_t Screen::TextureBytes() const { return inner->renderer->TextureBytes(); }

}  // namespace Quenvel
