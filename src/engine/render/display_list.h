#pragma once

#include <SDL2/SDL_rect.h>

#include <variant>
#include <vector>

#include "engine/render/loaded_picture.h"
#include "engine/render/painter.h"
#include "engine/render/transform.h"

namespace Quenvel {

struct ShownPicture {
    PicturePtr picture;
    PictureLook look;
    LoadedPicture::VersionPtr version;  // as of this frame
    LoadedPicture::VersionPtr other;
    bool operator==(const ShownPicture&) const = default;
};
struct ShownText {
    TextBlockPtr text;
    Color color;
    int letters;
    bool operator==(const ShownText&) const = default;
};
struct ShownBackdrop {
    float blur;
    bool operator==(const ShownBackdrop&) const = default;
};
// Keeps what lies below an area, to lay it back over what is drawn in between: as a group's missing opacity, or into
// the corners that a rounded clip cuts off.
struct Keep {
    float radius;  // in pixels; 0: the whole area
    bool operator==(const Keep&) const = default;
};
struct LayBack {
    float radius;
    bool operator==(const LayBack&) const = default;
};

struct PaintItem {
    std::uint64_t id = 0;
    Transform place;
    Rect rect;
    SDL_Rect clip{0, 0, 0, 0};
    SDL_Rect area{0, 0, 0, 0};  // all pixels that it may touch
    float opacity = 1;
    float sharpness = 1;  // pixels to a unit that its texture is made for
    std::variant<BoxLook, ShownPicture, ShownText, ShownBackdrop, Keep, LayBack> content;

    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(content);
    }
};
bool operator==(const PaintItem& a, const PaintItem& b);
// The pixels in which an item hides everything below it.
SDL_Rect SolidPart(const PaintItem& item);

// What one frame shows, flat and in pixels.
class DisplayList final : public Painter {
  public:
    void Begin(int width, int height, float pixelsPerUnit);
    const std::vector<PaintItem>& Items() const { return items; }
    std::vector<PaintItem>& Items() { return items; }

    void Push(const PaintGroup& group) override;
    void PushClip(const Rect& rect, float radius) override;
    void Pop() override;
    void Box(std::uint64_t id, const Rect& rect, const BoxLook& look) override;
    void Picture(std::uint64_t id, const Rect& rect, const PicturePtr& picture, const PictureLook& look) override;
    void Text(std::uint64_t id, const Rect& rect, const TextBlockPtr& text, Color color, int letters) override;
    void Backdrop(std::uint64_t id, const Rect& rect, float blur) override;

  private:
    struct Group {
        Transform place;
        SDL_Rect clip;
        float opacity = 1;
        SDL_Rect rounded{0, 0, 0, 0};
        float radius = 0;
        std::size_t start = 0;
    };
    template <class Content>
    void Add(std::uint64_t id, const Rect& rect, const Rect& reach, Content content, float opacity = 1);
    void Wrap(const Group& group, const SDL_Rect& area, float radius, float opacity);
    std::vector<PaintItem> items;
    std::vector<Group> groups;
};

}  // namespace Quenvel
