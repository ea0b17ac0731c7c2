#pragma once

#include <optional>
#include <string>

#include "userdata/sections/premium_data.h"

// Two offers of premium access that take turns. One of them stands in for the plain offer once that was shown often
// enough in its turn.
namespace Quenvel::PremiumSubCarouselDataHub {

struct Turn {
    PremiumSubCarouselType offer = PremiumSubCarouselType::None;
    std::string offeringKey;  // for this player's segment
    DateTime end;
};
// Turns on when the time has come, once however long the player was away. None: the plain offer is due.
std::optional<Turn> GetDueTurn();

void OnPremiumSubShown();  // the plain one

}  // namespace Quenvel::PremiumSubCarouselDataHub
