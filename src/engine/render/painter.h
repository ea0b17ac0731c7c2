#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/geometry.h"
#include "engine/render/picture.h"
#include "engine/render/text_block.h"

namespace Quenvel {

// A rounded box: paper with a lower edge, as every window, card and button has.
struct BoxLook {
    Color fill{0, 0, 0, 0};
    Color fillBelow{0, 0, 0, 0};  // with alpha: a gradient from `fill` down to it
    Color edge{0, 0, 0, 0};
    float edgeHeight = 0;  // belongs to the box's height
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
    Vec focus{0.5f, 0.5f};  // which part stays when it is cut, or where it stands when it is smaller
    Rect view;              // part of the picture that is shown, in its own units; empty: all
    float radius = 0;
    Color tint;  // white leaves the picture as it is
    PictureEffect effect = PictureEffect::None;
    float strength = 0;  // of the effect, 0 to 1
    Color effectColor{0, 0, 0, 255};
    PicturePtr other;      // what `CrossFade` leads to
    float filledPart = 1;  // less than 1: cut off from the right, or from the top when `fillsUpwards`
    bool fillsUpwards = false;
    bool operator==(const PictureLook&) const = default;
};

// What a group of things has in common. Offsets, turns and scales leave the layout as it is.
struct PaintGroup {
    float opacity = 1;
    Vec offset;
    float scaleX = 1;
    float scaleY = 1;
    float turn = 0;  // degrees, clockwise
    Vec pivot;       // in units of the window
    bool operator==(const PaintGroup&) const = default;
};

// Collects what one frame shows, from back to front. `id` says whose part it is from frame to frame, so that only what
// changed is drawn anew.
class Painter {
  public:
    virtual ~Painter() = default;

    virtual void Push(const PaintGroup& group) = 0;
    virtual void PushClip(const Rect& rect, float radius) = 0;
    virtual void Pop() = 0;

    virtual void Box(std::uint64_t id, const Rect& rect, const BoxLook& look) = 0;
    virtual void Picture(std::uint64_t id, const Rect& rect, const PicturePtr& picture, const PictureLook& look) = 0;
    // Stands in the middle of the rect's height, aligned as its style says. Letters from `letters` on stay hidden; the
    // text does not move.
    virtual void Text(std::uint64_t id, const Rect& rect, const TextBlockPtr& text, Color color, int letters = -1) = 0;
    // Blurs what lies below, as it stands when the id first appears.
    virtual void Backdrop(std::uint64_t id, const Rect& rect, float blur) = 0;
};

}  // namespace Quenvel
