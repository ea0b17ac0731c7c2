#pragma once

#include <boost/describe.hpp>
#include <string>

#include "engine/text/json.h"

namespace Quenvel {

enum class RewardType {
    Diamond = 0,
    Ticket = 1,
    Spin = 2,
    Dress = 3,
    UnlimitedReader = 4,  // hours
    AdFree = 6,           // days
    EndlessUnlimitedReader = 8,
    PremiumSpin = 9,
};
BOOST_DESCRIBE_ENUM(RewardType, Diamond, Ticket, Spin, Dress, UnlimitedReader, AdFree, EndlessUnlimitedReader,
                    PremiumSpin)
template <>
inline constexpr bool isWrittenAsNumber<RewardType> = true;

// Something the player can get, free or bought.
struct Reward {
    RewardType type = RewardType::Diamond;
    std::string itemName;  // the name of a dress; usually empty for other types
    int amount = 0;
};
BOOST_DESCRIBE_STRUCT(Reward, (), (type, itemName, amount))

}  // namespace Quenvel
