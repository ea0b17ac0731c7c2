#pragma once

#include <string>
#include <string_view>

#include "userdata/sections/challenges_data.h"

// What challenges are called, for players and for reports.
namespace Quenvel::ChallengeTexts {

// What is to be done, with this number in it; empty for milestones.
std::string GetDescription(const NewChallenge& challenge, int count);

// Those of new players have names of their own while they run.
bool AreOnboardingChallengesActive();
std::string_view SectionName();
std::string Place();  // where the player is

void SendStatusEvent(const NewChallenge& challenge, std::string_view status);

}  // namespace Quenvel::ChallengeTexts
