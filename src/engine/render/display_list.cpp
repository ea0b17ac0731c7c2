#include "engine/render/display_list.h"

#include <cmath>
#include <numbers>

#include "engine/render/box_patch.h"
#include "engine/render/pango_text.h"
#include "engine/render/sdl_rects.h"

namespace Quenvel {

bool operator==(const PaintItem& a, const PaintItem& b) {
    return a.id == b.id && a.transform == b.transform && a.rect == b.rect && a.clip == b.clip && a.area == b.area &&
           a.opacity == b.opacity && a.textureScale == b.textureScale && a.content == b.content;
}

void DisplayList::Begin(int width, int height, float pixelsPerUnit) {
    items.clear();
    groups.assign(1, {.transform = {{pixelsPerUnit, 0}, {0, pixelsPerUnit}, {}}, .clip = {0, 0, width, height}});
}

void DisplayList::Push(const PaintGroup& group) {
    Group next = groups.back();
    next.start = items.size();
    next.opacity = std::clamp(group.opacity, 0.f, 1.f);
    next.radius = 0;
    const float turn = group.turn * std::numbers::pi_v<float> / 180;
    const Vec right = group.turn == 0 ? Vec{1, 0} : Vec{std::cos(turn), std::sin(turn)};
    const Transform around{right * group.scaleX, Vec{-right.y, right.x} * group.scaleY, {}};
    Transform inner = around;
    inner.origin = group.offset + group.pivot - around.Map(group.pivot);
    next.transform = next.transform * inner;
    groups.push_back(next);
}

void DisplayList::PushClip(const Rect& rect, float radius) {
    Group next = groups.back();
    next.start = items.size();
    next.opacity = 1;
    next.rounded = next.transform.Area(rect);
    next.radius = next.transform.IsUpright() ? radius * next.transform.Scale() : 0;
    if (!SDL_IntersectRect(&next.clip, &next.rounded, &next.clip)) next.clip = {0, 0, 0, 0};
    groups.push_back(next);
}

void DisplayList::Pop() {
    const Group group = groups.back();
    groups.pop_back();
    if (items.size() == group.start) return;
    if (group.opacity == 0) {
        items.resize(group.start);
        return;
    }
    if (group.opacity == 1 && group.radius == 0) return;
    if (items.size() == group.start + 1 && group.radius == 0) {
        items.back().opacity *= group.opacity;
        return;
    }
    SDL_Rect area{0, 0, 0, 0};
    for (std::size_t i = group.start; i < items.size(); ++i) SDL_UnionRect(&area, &items[i].area, &area);
    PaintItem begin = items[group.start];
    begin.area = group.radius > 0 ? group.rounded : area;
    begin.clip = group.clip;
    begin.opacity = group.opacity;
    begin.transform = {};
    begin.rect = {};
    begin.textureScale = 1;
    PaintItem end = begin;
    begin.content = GroupBegin{group.radius};
    end.content = GroupEnd{group.radius};
    items.insert(items.begin() + static_cast<std::ptrdiff_t>(group.start), std::move(begin));
    items.push_back(std::move(end));
}

template <class Content>
void DisplayList::Add(std::uint64_t id, const Rect& rect, const Rect& reach, Content content, float opacity) {
    const Group& group = groups.back();
    if (group.transform.IsFlat()) return;
    PaintItem item{.id = id, .transform = group.transform, .rect = rect, .clip = group.clip, .opacity = opacity};
    item.area = group.transform.Area(reach);
    if (!SDL_IntersectRect(&item.area, &item.clip, &item.area)) return;
    item.textureScale = group.transform.Scale();
    item.content = std::move(content);
    items.push_back(std::move(item));
}

void DisplayList::Box(std::uint64_t id, const Rect& rect, const BoxLook& look) {
    if (!rect.IsEmpty()) Add(id, rect, WithShadow(rect, look).Grown(look.shadowOpacity > 0 ? 2 : 0), look);
}

void DisplayList::Picture(std::uint64_t id, const Rect& rect, const PicturePtr& picture, const PictureLook& look) {
    if (picture && !rect.IsEmpty()) Add(id, rect, rect, ShownPicture{picture, look, nullptr, nullptr});
}

void DisplayList::Text(std::uint64_t id, const Rect& rect, const TextBlockPtr& text, Color color, int letters) {
    if (!text || letters == 0 || color.a == 0) return;
    const auto& pango = static_cast<const PangoText&>(*text);
    const float opacity = color.a / 255.f;
    color.a = 255;
    Add(id, rect, pango.InkIn(rect, groups.back().transform.Scale()), ShownText{text, color, letters}, opacity);
}

void DisplayList::Backdrop(std::uint64_t id, const Rect& rect, float blur) { Add(id, rect, rect, ShownBackdrop{blur}); }

}  // namespace Quenvel
