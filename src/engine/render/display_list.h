#pragma once

#include <SDL2/SDL_rect.h>

#include <optional>
#include <variant>
#include <vector>

#include "engine/render/loaded_picture.h"
#include "engine/render/painter.h"
#include "engine/render/transform.h"

namespace Quenvel {

struct ShownPicture {
    PicturePtr picture;
    PictureLook look;
    LoadedPicture::VersionPtr version;  // the one that this frame shows
    LoadedPicture::VersionPtr other;    // of `look.other`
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
// These two enclose the items of a group that is translucent or clipped to a rounded area. The page is saved at the
// beginning of the group. At its end, the saved page is drawn over the group: translucently or only in the corners.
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
    Transform transform;
    Rect rect;
    SDL_Rect clip{0, 0, 0, 0};
    SDL_Rect area{0, 0, 0, 0};  // includes all pixels that it may change
    float opacity = 1;
    float textureScale = 1;  // pixels per unit of its texture
    std::variant<BoxLook, ShownPicture, ShownText, ShownBackdrop, GroupBegin, GroupEnd> content;

    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(content);
    }
};
bool operator==(const PaintItem& a, const PaintItem& b);
// Returns an area in which the item hides everything below it.
SDL_Rect SolidPart(const PaintItem& item);
// Returns the part of a picture's area that isn't transparent.
SDL_Rect VisiblePart(const PaintItem& item);
// Returns true if both items show the same pixels. Boxes and pictures are drawn on whole pixels, so many steps of a
// slow animation change nothing.
bool IsDrawnAlike(const PaintItem& before, const PaintItem& now);
// If only a fade between two pictures has advanced, returns the area in which they differ.
std::optional<SDL_Rect> FadingPart(const PaintItem& before, const PaintItem& now);

// The items of one frame as a flat list, with their areas in pixels.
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
        Transform transform;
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
