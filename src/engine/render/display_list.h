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
// The items of a group that is translucent, or clipped to a rounded area, stand between these two. What lies below is
// saved at its beginning and restored over it at its end: as much as the group lets through, or in the corners.
struct GroupBegin {
    float radius;  // of the corners, in pixels; 0: the group is translucent
    bool operator==(const GroupBegin&) const = default;
};
struct GroupEnd {
    float radius;
    bool operator==(const GroupEnd&) const = default;
};

struct PaintItem {
    std::uint64_t id = 0;
    Transform place;
    Rect rect;
    SDL_Rect clip{0, 0, 0, 0};
    SDL_Rect area{0, 0, 0, 0};  // all pixels that it may touch
    float opacity = 1;
    float sharpness = 1;  // pixels to a unit that its texture is made for
    std::variant<BoxLook, ShownPicture, ShownText, ShownBackdrop, GroupBegin, GroupEnd> content;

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
    std::vector<PaintItem> items;
    std::vector<Group> groups;
};

}  // namespace Quenvel
