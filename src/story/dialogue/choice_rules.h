#pragma once

#include <string_view>
#include <vector>

#include "story/dialogue/answer_option.h"

// Small rules around lines and choices.
namespace Quenvel::ChoiceRules {

bool HasPaidOptions(const std::vector<AnswerOption>& answers);
std::string_view GetSoundStateText();  // for reports

// Testers may leave out all lines up to the next choice, or up to the next one with a paid answer.
bool JumpsToChoices();
bool JumpsToPaidChoices();

}  // namespace Quenvel::ChoiceRules
