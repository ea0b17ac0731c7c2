#pragma once

#include <boost/describe/enum.hpp>

namespace Quenvel {

// How the player can unlock an answer or an item.
enum class UnlockType { Free, Premium, RewardVideo, Sub };
BOOST_DESCRIBE_ENUM(UnlockType, Free, Premium, RewardVideo, Sub)

}  // namespace Quenvel
