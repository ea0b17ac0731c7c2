#pragma once

#include <map>
#include <span>
#include <vector>

#include "engine/render/box_patch.h"
#include "engine/render/display_list.h"
#include "engine/render/renderer.h"

namespace Quenvel {

// The image in the window. It is kept from frame to frame, so that only parts of it must be redrawn.
class Page {
  public:
    Page(Renderer& renderer, int width, int height);

    // Redraws one part completely.
    void Draw(std::span<const PaintItem> items, const SDL_Rect& part);
    // Returns true if no change in this part is visible, as when an animation goes on behind a window.
    static bool LooksSame(std::span<const PaintItem> before, std::span<const PaintItem> now, const SDL_Rect& part);

    // A backdrop is a blurred copy of the page below it. `TakeBackdrop` copies the page as it is, so it must be called
    // when exactly the items below the backdrop are drawn.
    bool HasBackdrop(const PaintItem& item) const;
    void TakeBackdrop(const PaintItem& item);
    void ForgetBackdrop(std::uint64_t id) { backdrops.erase(id); }
    // Frees textures that this frame doesn't need.
    void Tidy(std::span<const PaintItem> items);

    Texture& Canvas() const { return *canvas; }
    SDL_Rect Area() const { return {0, 0, canvas->width, canvas->height}; }

  private:
    struct Backdrop {
        TexturePtr texture;
        float blur;
    };

    void DrawItem(const PaintItem& item);
    void DrawContent(const PaintItem& item, const BoxLook& look);
    void DrawContent(const PaintItem& item, const ShownPicture& shown);
    void DrawContent(const PaintItem& item, const ShownText& shown);
    void DrawContent(const PaintItem& item, const ShownBackdrop& shown);
    void DrawContent(const PaintItem& item, const GroupBegin& group);
    void DrawContent(const PaintItem& item, const GroupEnd& group);
    void DrawVersion(const PaintItem& item, const PictureLook& look, LoadedPicture::Version& version);
    TexturePtr CopyBlurred(int blur);

    // Items that are drawn between a save and its restore become translucent, or lose the corners of the area.
    void SaveBelow(const SDL_Rect& area);
    void RestoreBelow(const SDL_Rect& area, float shown);
    void SaveCorners(const SDL_Rect& area, int radius);
    void RestoreCorners(const SDL_Rect& area, int radius);

    void ClipTo(const SDL_Rect& area);
    void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, Color tint = {});
    // Draws a texture into a rect of the item, which may be rotated.
    void CopyOnto(Texture& texture, const PaintItem& item, const Rect& rect, Color tint = {},
                  std::span<const Vec> outline = {});

    Renderer& renderer;
    TexturePtr canvas;
    SDL_Rect currentPart{0, 0, 0, 0};  // the part that is being redrawn
    float opacity = 1;                 // of the item that is being drawn
    BoxPatches patches;
    std::map<std::uint64_t, Backdrop> backdrops;
    std::vector<TexturePtr> below;  // the saved pages, by the nesting depth of the groups
    std::size_t depth = 0;
};

}  // namespace Quenvel
