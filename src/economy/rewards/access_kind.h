#pragma once

#include <boost/describe.hpp>

namespace Quenvel {

// The memberships that the game sells. Players know premium access as the Club, and the passes as season tickets.
enum class AccessKind { PremiumAccess, VipPass, UltimatePass };
BOOST_DESCRIBE_ENUM(AccessKind, PremiumAccess, VipPass, UltimatePass)

}  // namespace Quenvel
