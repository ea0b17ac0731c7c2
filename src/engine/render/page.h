#pragma once

#include <map>
#include <span>
#include <vector>

#include "engine/render/box_patch.h"
#include "engine/render/display_list.h"
#include "engine/render/textures.h"

namespace Quenvel {

// What the window shows, kept from frame to frame, so that a part of it can be drawn anew.
class Page {
  public:
    Page(SDL_Renderer* renderer, int width, int height);

    // Draws one part from scratch.
    void Draw(std::span<const PaintItem> items, const SDL_Rect& part);

    // Whether nothing below the item can be seen within the part.
    static bool Covers(const PaintItem& item, const SDL_Rect& part);

    Texture& Canvas() { return *canvas; }
    int Width() const { return canvas->width; }
    int Height() const { return canvas->height; }

  private:
    void DrawItem(const PaintItem& item);
    void DrawContent(const PaintItem& item, const BoxLook& look);
    void DrawContent(const PaintItem& item, const ShownPicture& shown);
    void DrawContent(const PaintItem& item, const ShownText& shown);
    void DrawContent(const PaintItem& item, const ShownBackdrop& shown);
    void DrawContent(const PaintItem& item, const Keep& keep);
    void DrawContent(const PaintItem& item, const LayBack& layBack);

    void DrawPictureVersion(const PaintItem& item, const PictureLook& look, LoadedPicture::Version& version,
                            float opacity);
    void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, float opacity);
    void CopyTurned(Texture& texture, const PaintItem& item, const Rect& units, float opacity);
    void Fill(const SDL_Rect& area, Color color, float opacity);
    void ClipTo(const SDL_Rect& area);

    SDL_Renderer* renderer;
    TexturePtr canvas;
    SDL_Rect drawn{0, 0, 0, 0};  // the part under way
    BoxPatches patches;
    std::vector<TexturePtr> kept;  // by how deep groups lie in each other
    std::size_t depth = 0;
};

}  // namespace Quenvel
