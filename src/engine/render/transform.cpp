#include "engine/render/transform.h"

#include <algorithm>
#include <cmath>

namespace Quenvel {

Transform Transform::operator*(const Transform& inner) const {
    const auto turned = [this](Vec step) { return right * step.x + down * step.y; };
    return {turned(inner.right), turned(inner.down), Map(inner.origin)};
}

float Transform::Scale() const { return std::max(std::hypot(right.x, right.y), std::hypot(down.x, down.y)); }

SDL_Rect Transform::Area(const Rect& rect) const {
    const auto round = [](float value) { return static_cast<int>(std::lround(std::clamp(value, -1e6f, 1e6f))); };
    const Vec first = Map({rect.x, rect.y});
    const Vec last = Map({rect.x + rect.w, rect.y + rect.h});
    if (IsUpright())
        return {round(first.x), round(first.y), round(last.x) - round(first.x), round(last.y) - round(first.y)};
    const Vec third = Map({rect.x + rect.w, rect.y});
    const Vec fourth = Map({rect.x, rect.y + rect.h});
    const int left = round(std::min({first.x, last.x, third.x, fourth.x}) - 1);
    const int top = round(std::min({first.y, last.y, third.y, fourth.y}) - 1);
    return {left, top, round(std::max({first.x, last.x, third.x, fourth.x}) + 1) - left,
            round(std::max({first.y, last.y, third.y, fourth.y}) + 1) - top};
}

}  // namespace Quenvel
