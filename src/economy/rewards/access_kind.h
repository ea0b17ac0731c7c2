#pragma once

#include <boost/describe.hpp>

namespace Quenvel {

// What players can be members of.
enum class AccessKind { PremiumAccess, VipPass, UltimatePass };
BOOST_DESCRIBE_ENUM(AccessKind, PremiumAccess, VipPass, UltimatePass)

}  // namespace Quenvel
