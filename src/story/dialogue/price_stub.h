#pragma once

#include <optional>

#include "economy/memberships/free_choices.h"
#include "engine/view/node.h"

namespace Quenvel {

// What the stub of a ticket says: its price in diamonds, or for a member how many free answers there are.
void ShowPrice(Node& ticket, int diamonds, const std::optional<FreeChoices::Count>& forMember);

}  // namespace Quenvel
