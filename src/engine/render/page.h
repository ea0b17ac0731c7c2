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
    Page(SDL_Renderer* renderer, int width, int height, bool isSoftware);

    // Draws one part from scratch.
    void Draw(std::span<const PaintItem> items, const SDL_Rect& part);
    // A backdrop is a still of the whole page, taken when it is first drawn: then the whole page must be drawn.
    bool HasBackdrop(const PaintItem& item) const;
    void ForgetBackdrop(std::uint64_t id) { backdrops.erase(id); }
    // Frees what the frame no longer needs.
    void Tidy(std::span<const PaintItem> items);

    SDL_Texture* Canvas() const { return canvas->handle; }
    int Width() const { return canvas->width; }
    int Height() const { return canvas->height; }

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
    void DrawContent(const PaintItem& item, const Keep& keep);
    void DrawContent(const PaintItem& item, const LayBack& layBack);
    void DrawVersion(const PaintItem& item, const PictureLook& look, LoadedPicture::Version& version);
    TexturePtr TakeStill(int blur);

    // What is drawn between the two shows in part, or without its corners.
    void KeepBelow(const SDL_Rect& area);
    void LayBackBelow(const SDL_Rect& area, float opacity);
    void KeepCorners(const SDL_Rect& area, int radius);
    void LayBackCorners(const SDL_Rect& area, int radius);
    Texture& Canvas(std::vector<TexturePtr>& canvases, int width, int height, bool isOpaque);

    void DrawInto(SDL_Texture* texture);
    void ClipTo(const SDL_Rect& area);
    void Copy(Texture& texture, const SDL_Rect& from, const SDL_Rect& to, float opacity = 1);
    void CopyTurned(Texture& texture, const PaintItem& item, const Rect& units);
    void Fill(const SDL_Rect& area, Color color);

    SDL_Renderer* renderer;
    bool isSoftware;
    TexturePtr canvas;
    SDL_Rect drawn{0, 0, 0, 0};  // the part under way
    float opacity = 1;           // of the item under way
    BoxPatches patches;
    std::map<std::uint64_t, Still> backdrops;
    std::vector<TexturePtr> below;  // what is kept, by how deep groups lie in each other
    std::vector<TexturePtr> corners;
    std::size_t depth = 0;
    std::map<int, TexturePtr> cornerMasks;  // by radius
    TexturePtr paint;                       // one colour, to be laid thinly over large areas
    Color paintColor;
};

}  // namespace Quenvel
