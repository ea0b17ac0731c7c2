#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/geometry.h"
#include "engine/render/picture.h"
#include "engine/render/text_block.h"

namespace Quenvel {

// The look of a rounded box with a lower edge, such as a window, card or button.
struct BoxLook {
    Color fill{0, 0, 0, 0};
    Color fillBelow{0, 0, 0, 0};  // if not transparent: a gradient from `fill` down to this color
    Color edge{0, 0, 0, 0};
    float edgeHeight = 0;  // included in the height of the box
    float radius = 0;
    Color border{0, 0, 0, 0};
    float borderWidth = 0;
    float shadowDown = 0;
    float shadowSize = 0;
    float shadowOpacity = 0;
    bool operator==(const BoxLook&) const = default;
};

enum class PictureEffect { None, CrossFade, Blur, Darken, Tint };
enum class PictureFit { Cover, Contain, Stretch };

struct PictureLook {
    PictureFit fit = PictureFit::Cover;
    Vec focus{0.5f, 0.5f};  // the part that remains if it is cropped, or its position if it is smaller than the frame
    Rect view;              // the visible part of the picture, in its own units; empty: all of it
    float radius = 0;
    Color tint;  // white: no change
    PictureEffect effect = PictureEffect::None;
    float strength = 0;  // of the effect, 0 to 1
    Color effectColor{0, 0, 0, 255};
    PicturePtr other;      // the target of `CrossFade`
    float filledPart = 1;  // if less than 1, the rest is cut off at the right, or at the top if `fillsUpwards`
    bool fillsUpwards = false;
    bool operator==(const PictureLook&) const = default;
};

// Applies to all the items of a group. Offset, scale and rotation don't affect the layout.
struct PaintGroup {
    float opacity = 1;
    Vec offset;
    float scaleX = 1;
    float scaleY = 1;
    float turn = 0;  // degrees, clockwise
    Vec pivot;       // in units of the page
    bool operator==(const PaintGroup&) const = default;
};

// Collects the items of one frame, from back to front. `id` identifies an item from frame to frame, so that only
// changes are redrawn.
class Painter {
  public:
    virtual ~Painter() = default;

    virtual void Push(const PaintGroup& group) = 0;
    virtual void PushClip(const Rect& rect, float radius) = 0;
    virtual void Pop() = 0;

    virtual void Box(std::uint64_t id, const Rect& rect, const BoxLook& look) = 0;
    virtual void Picture(std::uint64_t id, const Rect& rect, const PicturePtr& picture, const PictureLook& look) = 0;
    // Centres the text vertically in the rect and aligns it horizontally according to its style. Shows only the first
    // `letters` letters, without moving them; -1: all.
    virtual void Text(std::uint64_t id, const Rect& rect, const TextBlockPtr& text, Color color, int letters = -1) = 0;
    // Blurs everything below, as it looks in the frame in which the id first appears.
    virtual void Backdrop(std::uint64_t id, const Rect& rect, float blur) = 0;
};

}  // namespace Quenvel
