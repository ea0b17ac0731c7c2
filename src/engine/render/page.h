#pragma once

#include <map>
#include <span>
#include <vector>

#include "engine/render/box_patch.h"
#include "engine/render/display_list.h"
#include "engine/render/renderer.h"

namespace Quenvel {

// What the window shows, kept from frame to frame, so that a part of it can be drawn anew.
class Page {
  public:
    Page(Renderer& renderer, int width, int height);

    // Draws one part from scratch.
    void Draw(std::span<const PaintItem> items, const SDL_Rect& part);

    // A backdrop is a still of what lies below it: that must be drawn, and no more, when it is taken.
    bool HasBackdrop(const PaintItem& item) const;
    void TakeBackdrop(const PaintItem& item);
    void ForgetBackdrop(std::uint64_t id) { backdrops.erase(id); }
    // Frees what the frame no longer needs.
    void Tidy(std::span<const PaintItem> items);

    Texture& Canvas() const { return *canvas; }
    SDL_Rect Area() const { return {0, 0, canvas->width, canvas->height}; }

  private:
    struct Still {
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
    TexturePtr TakeStill(int blur);

    // What is drawn between the two shows in part, or without its corners.
    void SaveBelow(const SDL_Rect& area);
    void RestoreBelow(const SDL_Rect& area, float shown);
    void SaveCorners(const SDL_Rect& area, int radius);
    void RestoreCorners(const SDL_Rect& area, int radius);

    void ClipTo(const SDL_Rect& area);
    void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, Color tint = {});
    // A texture that covers a rect of the item's own plane, however that one is turned.
    void CopyOnto(Texture& texture, const PaintItem& item, const Rect& rect, Color tint = {},
                  std::span<const Vec> outline = {});

    Renderer& renderer;
    TexturePtr canvas;
    SDL_Rect drawn{0, 0, 0, 0};  // the part under way
    float opacity = 1;           // of the item under way
    BoxPatches patches;
    std::map<std::uint64_t, Still> backdrops;
    std::vector<TexturePtr> below;  // what was saved, by how deep groups are nested
    std::size_t depth = 0;
};

}  // namespace Quenvel
