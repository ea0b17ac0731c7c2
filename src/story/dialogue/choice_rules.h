#pragma once

#include <string_view>
#include <vector>

#include "story/dialogue/answer_option.h"

// Small rules around lines and choices.
namespace Quenvel::ChoiceRules {

bool HasPaidOptions(const std::vector<AnswerOption>& answers);
std::string_view GetSoundStateText();  // for reports

// Before the first paid answer a reader learns what answers are, and gets diamonds for it. Yields whether that is
// shown.
bool TryShowFirstChoiceTutor();

// Testers may leave out all lines up to the next choice, or up to the next one with a paid answer.
bool JumpsToChoices();
bool JumpsToPaidChoices();

}  // namespace Quenvel::ChoiceRules
