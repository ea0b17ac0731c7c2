#pragma once

#include <string_view>

namespace Quenvel {

inline constexpr std::string_view applicationVersion = "1.0.0";

}  // namespace Quenvel
