#pragma once

#include <functional>

#include "engine/view/scroll.h"

namespace Quenvel {

constexpr float glideSeconds = 0.22f;

// For the messages on a phone: whatever changes, the last one stands at the lower end of the view and the others glide
// to their new places.
void GlideToEnd(Scroll& view, Node& messages, const std::function<void()>& change);

}  // namespace Quenvel
