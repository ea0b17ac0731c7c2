#pragma once

#include <optional>

#include "economy/memberships/free_choices.h"
#include "engine/view/node.h"

namespace Quenvel {

// Shows the price on the stub of a ticket: the diamonds or, for a member, the number of free answers.
void ShowPrice(Node& ticket, int diamonds, const std::optional<FreeChoices::Count>& forMember);

}  // namespace Quenvel
