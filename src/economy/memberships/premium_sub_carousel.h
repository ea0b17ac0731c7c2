#pragma once

#include <optional>
#include <string>

#include "userdata/sections/premium_data.h"

// Two special offers of premium access that take turns. The current one replaces the plain offer once that has been
// shown often enough during the turn.
namespace Quenvel::PremiumSubCarouselDataHub {

struct Turn {
    PremiumSubCarouselType offer = PremiumSubCarouselType::None;
    std::string offeringKey;  // for this player's segment
    DateTime end;
};
// Starts the next turn if the current one has ended: only one, however long the player was away. Call this before an
// offer opens.
void StartTurnIfNeeded();
// Returns the current turn, or the next one if it has ended. Returns nullopt if the plain offer should be shown.
std::optional<Turn> GetDueTurn();

// For testers: the offering of `ClearSub` for this player's segment, even if the offer isn't due.
std::string ClearSubOfferingKey();

void OnPremiumSubShown();  // counts how often the plain offer was shown

}  // namespace Quenvel::PremiumSubCarouselDataHub
