#pragma once

#include <string>

#include "story/dialogue/answer_option.h"

namespace Quenvel {
class Node;
}

// The steps of taking an answer. The menu and the phone use them in different orders.
namespace Quenvel::AnswerActions {

// Reports the answers that are on the screen.
void ReportShown(const std::vector<AnswerOption>& answers);

// Pays with a free choice of a membership, otherwise with diamonds. Returns false and changes nothing if the player has
// too few.
bool Pay(const AnswerOption& answer, const std::string& place);
// Counts a paid answer and reports the player's fourth one. After the very first one, the button for premium access
// flies in from `second`, the button of the second answer.
void CountPaidAnswer(const AnswerOption& answer, const Node& second);
void ReportChoice(const AnswerOption& answer);
// Stores what the story remembers of the answer, and clears the reason to take a paid answer, which was for this choice
// only.
void Remember(const AnswerOption& answer);

}  // namespace Quenvel::AnswerActions
