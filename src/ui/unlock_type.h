#pragma once

#include <boost/describe/enum.hpp>

namespace Quenvel {

// How an answer or a thing is to be had.
enum class UnlockType { Free, Premium, RewardVideo, Sub };
BOOST_DESCRIBE_ENUM(UnlockType, Free, Premium, RewardVideo, Sub)

}  // namespace Quenvel
