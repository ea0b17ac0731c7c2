#pragma once

#include <string_view>
#include <vector>

#include "story/dialogue/answer_option.h"

// Small rules for lines and choices.
namespace Quenvel::ChoiceRules {

bool HasPaidOptions(const std::vector<AnswerOption>& answers);
std::string_view GetSoundStateText();  // for analytics

// Opens the tutorial about choices, which gives the starting diamonds, unless the player already has them. Call it when
// the story shows a price. Returns whether the tutorial is open.
bool TryShowFirstChoiceTutor();

// Testers can skip all lines up to the next choice, or up to the next choice with a paid answer.
bool JumpsToChoices();
bool JumpsToPaidChoices();

}  // namespace Quenvel::ChoiceRules
