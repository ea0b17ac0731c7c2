#pragma once

#include <string>
#include <string_view>

#include "userdata/sections/challenges_data.h"

// Texts of challenges, for players and for analytics.
namespace Quenvel::ChallengeTexts {

// The task as a text that contains this number. Empty for milestones.
std::string GetDescription(const NewChallenge& challenge, int count);

// While the onboarding challenges run, analytics use a different section name.
bool AreOnboardingChallengesActive();
std::string_view SectionName();
std::string Place();  // the player's current place, for analytics

void SendStatusEvent(const NewChallenge& challenge, std::string_view status);

}  // namespace Quenvel::ChallengeTexts
