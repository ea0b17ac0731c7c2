#pragma once

#include "userdata/sections/challenges_data.h"

namespace Quenvel {

// The player did something that challenges may count.
struct ChallengeActionEvent {
    ChallengeType action = ChallengeType::None;
};

}  // namespace Quenvel
