#pragma once

#include <functional>

#include "engine/view/scroll.h"

namespace Quenvel {

constexpr float glideSeconds = 0.22f;

// Applies `change` to the messages on a phone and scrolls to the last one. All messages glide to their new places.
void GlideToEnd(Scroll& view, Node& messages, const std::function<void()>& change);

}  // namespace Quenvel
